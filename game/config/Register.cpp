/*
 * Registers the configuration manager as a component and provides the tables.
 */
#include "engine/objects/Registry.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/TableFiles.h"

void RegisterConfig()
{
    Components::Register<ConfigDataManager>("ConfigDataManager");
    ProvideTables();
}
