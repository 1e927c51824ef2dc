/*
 * Instantiates the table readers for player levels, quests and skills.
 */
#include "game/config/PlayerTables.h"

#include "game/config/TableReaders.h"

template std::vector<TableReader> ReadersOf<PlayerTables>();
