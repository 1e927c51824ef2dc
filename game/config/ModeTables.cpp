/*
 * Instantiates the table readers for challenges, dungeons and the tutorial.
 */
#include "game/config/ModeTables.h"

#include "game/config/TableReaders.h"

template std::vector<TableReader> ReadersOf<ModeTables>();
