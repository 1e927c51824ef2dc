/*
 * Instantiates the list of readers for the tables named in EquipmentTables.
 */
#include "game/config/EquipmentTables.h"

#include "game/config/TableReaders.h"

template std::vector<TableReader> ReadersOf<EquipmentTables>();
