#pragma once

#include "engine/base/Enum.h"

// The numbers are stored.
ENUM(ChestType, Boss = 0, Random)
