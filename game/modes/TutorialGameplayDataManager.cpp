#include "game/modes/TutorialGameplayDataManager.h"

#include "game/player/LocalDataManager.h"

Task<> TutorialGameplayDataManager::LoadConfig(CancelToken token)
{
    co_await DataManager::Config()
        .LoadAll<TutorialZoneConfig, TutorialFogConfig, TutorialSaveHeroConfig, TutorialDialogConfig,
                 TutorialOverrideResourceConfig>(token);
    co_await GameplayDataManager::LoadConfig(token);
}
