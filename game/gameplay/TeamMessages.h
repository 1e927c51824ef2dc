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
    std::function<void()> Callback;  // handed on with the request; may be empty
};

struct ChangeRestStateMessage
{
    bool IsInRestStation;
    bool IsBase;
    std::string RestId;
    Vec2 DirectionToRestStation;
    bool IsSomebodyHurt = false;  // badly, before the rest heals him
};

// In each frame in which they stand in a camp and can't rest yet: it would heal a boss as well.
struct RestDelayedMessage
{
};
