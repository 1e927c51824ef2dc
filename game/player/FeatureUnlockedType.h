#pragma once

#include "engine/base/Enum.h"

// Features that open during the game.
ENUM(FeatureUnlockedType, Gacha = 0, PortalGate = 1, RequestBoard = 2, BaseMainBuilding = 4, ManagerHero = 5,
     ManagerTeam = 6, AdventureMap = 7, Camp = 8)
