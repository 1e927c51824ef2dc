/*
 * Instantiates the template that yields the readers of the zone tables.
 */
#include "game/config/ZoneTables.h"

#include "game/config/TableReaders.h"

template std::vector<TableReader> ReadersOf<ZoneTables>();
