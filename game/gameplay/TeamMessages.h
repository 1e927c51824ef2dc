#pragma once

#include "engine/base/Math.h"
#include "game/core/Messenger.h"

ENUM(HeroesControllingType, MoveInGroup = 0, DissolveToFormation)

struct HeroesControllingStatusUpdatedMessage
{
    ::HeroesControllingType HeroesControllingType;
};

struct SingleHeroSpawnedMessage
{
    std::string HeroId;
    Vec2 Position;
    std::function<void()> Callback;  // called when the hero has come, or can't come; may be empty
};

struct ChangeRestStateMessage
{
    bool IsInRestStation;
    bool IsBase;
    std::string RestId;
};

// Sent in each frame in which the team stands in a camp but can't rest yet, because the rest would heal a boss as well.
struct RestDelayedMessage
{
};
