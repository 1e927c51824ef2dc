#pragma once

#include "game/core/Messenger.h"

ENUM(FeatureUnlockedType, Gacha = 0, PortalGate = 1, RequestBoard = 2, BaseMainBuilding = 4, ManagerHero = 5,
     ManagerTeam = 6, AdventureMap = 7, Camp = 8)

struct FeatureUnlockedMessage
{
    FeatureUnlockedType FeatureUnlockType;
};

struct CloseFeatureByTutorialMessage
{
    ::FeatureUnlockedType FeatureUnlockedType;
};
