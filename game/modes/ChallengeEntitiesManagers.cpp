/*
 * After an enemy's death in a dungeon, publishes a target warning once few enemies are left.
 */
#include "game/modes/ChallengeEntitiesManagers.h"

#include "engine/base/Random.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/WarningMessages.h"

void DungeonEntitiesManager::HandleEnemyDied(const std::shared_ptr<EnemyModel>& fallen)
{
    EntitiesManager::HandleEnemyDied(fallen);
    auto& left = EnemyModels();
    // When nobody is left, the message carries a null target and false.
    if (left.size() < Constant::SHOW_ENEMY_WARNING_ENEMIES_COUNT)
        Messenger::Publish(ObjectWarningUpdatedMessage{
            ObjectWarningType::EnemyTarget, {}, left.empty() ? nullptr : Random::Pick(left), !left.empty()});
}
