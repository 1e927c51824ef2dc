#include "game/Register.h"

#include "engine/content/ContentCheck.h"
#include "engine/objects/Registry.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/TableFiles.h"
#include "game/config/rules/TableRules.h"

void RegisterConfig()
{
    Components::Register<ConfigDataManager>("ConfigDataManager");
    ProvideTables();
    ContentCheck::Add(TableRules::Check);
}
