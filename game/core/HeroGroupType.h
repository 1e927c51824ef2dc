#pragma once

#include "engine/base/Enum.h"

// The numbers are stored.
ENUM(HeroGroupType, None = 0, Strength, Intellect, Agility)
