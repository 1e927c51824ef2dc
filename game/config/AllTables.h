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

// All tables but CharacterTables, by subject. Each of these has a file of its own, while the characters of a kind are
// rows of one file.
using TableSubjects = TableList<ObjectTables, EquipmentTables, MiningTables, ModeTables, PlayerTables, ServiceTables,
                                ShopTables, WorldTables, ZoneTables>;

template<class... Tables> auto Joined(TableList<Tables...>) -> decltype((Tables() + ...));
using SingleTables = decltype(Joined(TableSubjects()));
