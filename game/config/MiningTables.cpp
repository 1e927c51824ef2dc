/*
 * Instantiates the table readers for the mines' yields and upgrade prices.
 */
#include "game/config/MiningTables.h"

#include "game/config/TableReaders.h"

template std::vector<TableReader> ReadersOf<MiningTables>();
