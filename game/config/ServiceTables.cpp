/*
 * Instantiates the table readers for the gift code and time services.
 */
#include "game/config/ServiceTables.h"

#include "game/config/TableReaders.h"

template std::vector<TableReader> ReadersOf<ServiceTables>();
