#pragma once

#include "engine/base/Enum.h"

// How a character strikes. The names stand in the tables.
ENUM(AttackType, None = 0, MeleeAttack, MeleeAutoDestroyAttack, MeleeSpawnFlailAttack, MeleeAOEAttack,
     RangedSpawnImpactAttack, RangedAttack, MeleeSpawnDarkFlailAttack, GoldenMimicAttack, RangedBurnEffectAttack)
