#include "game/modes/TrialGameResourceManager.h"

#include "game/entities/CharacterModel.h"
#include "game/entities/EnemyMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/player/LocalDataManager.h"
#include "game/presentation/GameplayVisualController.h"
#include "game/ui/ToastManager.h"

void TrialGameResourceManager::HandleEnemyDied(const EnemyDiedMessage& message, CancelToken)
{
    auto& fallen = static_cast<const EnemyModel&>(*message.EnemyModel);
    SpawnExpVisual(fallen);
    DropEquipment(fallen);
}

void TrialGameResourceManager::AddRewardHold(RewardResourceHoldVisual& rewardItem)
{
    _listRewardResourceHoldVisual.emplace_back(rewardItem);
}

Task<> TrialGameResourceManager::CollectRewardOnCompleted(float delay, CancelToken token)
{
    if (delay > 0)
        co_await DelayUnscaled(int64_t(delay * 1000), token);
    Vec2 team = WorldMapTeam::Middle().value_or(DataManager::Transitioned().LastHeroStandPosition);
    for (auto& reward : std::exchange(_listRewardResourceHoldVisual, {}))
        if (reward)
            reward->OnCollect(team);
}

// Dungeons

void DungeonGameResourceManager::SpawnRewardEquipmentVisual(const EquipmentData& equipment, Vec2 position)
{
    AddRewardHold(GameplayVisualController::Instance().DislayRewardEquipmentHoldVisual(
        equipment, position, [this, equipment] { CollectEquipment(equipment); }));
}

void DungeonGameResourceManager::CollectEquipment(const EquipmentData& equipment)
{
    _listCacheEquipmentDrop.push_back(equipment);
    DataManager::Local().AddEquipmentData(equipment);
    ToastManager::Instance().Show(equipment, ToastVisualType::Equipment);
}
