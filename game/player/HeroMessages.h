#pragma once

#include "game/core/Messenger.h"

struct AddHeroFragmentMessage
{
    std::string HeroId;
    int64_t FragmentNumber;
};

struct HeroSelectedMessage
{
};
