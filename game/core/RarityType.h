#pragma once

#include "engine/base/Enum.h"

// Rarity of heroes and of equipment. The numbers are stored.
ENUM(RarityType, Common = 0, Rare, Epic, Legend)
