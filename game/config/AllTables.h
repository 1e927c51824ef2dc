#pragma once

#include "game/config/CharacterTables.h"
#include "game/config/EquipmentTables.h"
#include "game/config/MiningTables.h"
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/ServiceTables.h"
#include "game/config/ShopTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"

// The lists of the headers above. Each table of these has a file of its own; those of CharacterTables are rows of one
// file for their kind.
using TableSubjects = TableList<ObjectTables, EquipmentTables, MiningTables, ModeTables, PlayerTables, ServiceTables,
                                ShopTables, WorldTables, ZoneTables>;

template<class... Tables> auto Joined(TableList<Tables...>) -> decltype((Tables() + ...));
using SingleTables = decltype(Joined(TableSubjects()));
