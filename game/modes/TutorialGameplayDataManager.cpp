/*
 * Loads the tutorial's tables and waits for them before the base class loads its own, so that they
 * are there when the common loading runs.
 */
#include "game/modes/TutorialGameplayDataManager.h"

#include "game/config/ModeTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/player/DataManager.h"

Task<> TutorialGameplayDataManager::LoadConfig(CancelToken token)
{
    co_await DataManager::Config()
        .LoadAll<TutorialZoneConfig, TutorialFogConfig, TutorialSaveHeroConfig, TutorialDialogConfig,
                 TutorialOverrideResourceConfig>(token);
    co_await GameplayDataManager::LoadConfig(token);
}
