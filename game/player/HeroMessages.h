#pragma once

#include "game/core/Messenger.h"

// Somebody new is in the player's service.
struct HeroJoinedMessage
{
    std::string HeroId;
    int32_t Level;
};

struct AddHeroFragmentMessage
{
    std::string HeroId;
    int64_t FragmentNumber;
};

struct HeroSelectedMessage
{
};
