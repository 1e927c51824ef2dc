/*
 * Messages that name a feature which has opened or which the tutorial closes.
 */
#pragma once

#include "game/core/Messenger.h"
#include "game/player/FeatureUnlockedType.h"

struct FeatureUnlockedMessage
{
    FeatureUnlockedType FeatureUnlockType;
};

struct CloseFeatureByTutorialMessage
{
    ::FeatureUnlockedType FeatureUnlockedType;
};
