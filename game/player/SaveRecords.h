#pragma once

// The old door to the small records inside the player's saved components. They stand with their subjects, with the
// names under which the device's files and the cloud's documents store them. The stored names are fixed, misspelt ones
// included.

#include "game/player/AccountData.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/QuestsData.h"
