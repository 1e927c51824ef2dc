#pragma once

#include "game/core/Messenger.h"

// The player has got a new hero.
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
