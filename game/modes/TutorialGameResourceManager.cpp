/*
 * Gives a fallen enemy's reward from the tutorial's own table, looked up by entity id; without a
 * row nothing drops, and the base's handling isn't called.
 */
#include "game/modes/TutorialGameResourceManager.h"

#include "game/config/ModeTables.h"
#include "game/entities/CharacterModel.h"
#include "game/player/DataManager.h"

void TutorialGameResourceManager::HandleEnemyDied(const EnemyModel& fallen)
{
    if (auto row = DataManager::Config().Find<TutorialOverrideResourceConfig>(fallen.entityId))
        SpawnRewardResourceVisual(row->rewardResourcesData, fallen.CenterPosition(), fallen.entityId,
                                  ResourceEarnSourceType::Tutorial);
}
