#pragma once

#include "engine/base/Enum.h"

// The numbers are stored: never renumber, only add.
ENUM(SkillTreeSystemType, None = 0, UnlockPortal, MaximumMember, UnlockCamp, HeroCriticalRate, HeroEvasion, HeroDamage,
     HeroHp)
