#pragma once

#include "engine/base/Enum.h"

// The numbers are stored: never renumber, only add.
ENUM(EquipmentType, Question = 0, Weapon, Offhand, Ornament, Helmet, BodyArmour, Boots, Ring, Symbol, Relic)
ENUM(SetEquipmentType, Question = 0, Set1, Set2, Set3, Set4, Set5, Set6)
ENUM(EquipmentGrade, Normal = 1, T1)
