/*
 * Works out what a fallen enemy or felled object yields and hands it over when its picture lands.
 * Resources, experience and equipment take separate paths, but each ends in a callback given to
 * GameplayVisualController, and only there does the wallet or inventory change. The callbacks hold
 * copies, so they don't depend on the fallen model still being there. Equipment is rolled before
 * its picture appears, so the item shown is the item received.
 */
#include "game/gameplay/GameResourceManager.h"

#include "engine/base/Random.h"
#include "game/config/EquipmentTables.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/GameplayVisualController.h"
#include "game/entities/ObjectModel.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/InventoryData.h"
#include "game/player/WalletData.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr float LESS_EXP_PER_LEVEL = -0.1f;

// Picks an item by its weight; none when all weights are 0.
template<class List> auto PickByRate(const List& list)
{
    // The result points into `list`, which must outlive it; callers compare it with the list's end
    // before use.
    std::vector<float> rates;
    for (auto& item : list)
        rates.push_back(item.rate);
    int32_t picked = Random::Weighted(rates);
    return picked < 0 ? list.end() : list.begin() + picked;
}

std::vector<SubOpt> RollSubOpts(EquipmentType type, RarityType rarity, int32_t level)
{
    auto& config = DataManager::Config();
    auto candidates = config.GetOptIdRateItem(type);
    std::vector<SubOpt> subOpts;
    // A picked option leaves the candidates, so none comes twice. When they run out, or their
    // weights are all 0, the item gets fewer options than its rarity allows.
    for (int32_t i = config.GetOptNumber(rarity); i > 0; i--)
        if (auto option = PickByRate(candidates); option != candidates.end())
        {
            subOpts.emplace_back(option->optId, config.GetOptRarityLevelBase(), level);
            candidates.erase(option);
        }
    return subOpts;
}
}

ResourceData GameResourceManager::CalculatorExpResource(const ResourceData& experience, int32_t zoneLevel)
{
    int32_t player = DataManager::Local<WalletData>().PlayerLevel();
    // A player of level 12 in a zone of level 9 has a gap of 3, so 100 experience becomes 70.
    // Below the zone's level, only the levels beyond the constant count. A zone level of 0 or less
    // changes nothing.
    int32_t gap = std::max(player - zoneLevel, zoneLevel - player - Constant::LESS_THAN_LEVEL_TO_PENALTY_EXP);
    if (zoneLevel <= 0 || gap <= 0)
        return experience;
    float share = float(gap) * LESS_EXP_PER_LEVEL + 1;
    auto less = experience;
    // A gap of 12 makes the share -0.2; without the lower bound the player would lose experience.
    less.resourceNumber = std::max(std::llrint(share * float(experience.resourceNumber)), 0ll);
    return less;
}

std::optional<EquipmentData> GameResourceManager::CreateNewEquipmentData(int32_t zoneLevel)
{
    auto& config = DataManager::Config();
    auto levels = config.GetLevelsEquipmentLevelDropByZoneLevel(zoneLevel);
    if (levels.empty())
        return {};
    // The level is drawn first, because rarities, sets, the base stat and the extra options all
    // depend on it.
    int32_t level = Random::Pick(levels);
    auto type = Random::Pick(Constant::WEARABLE_EQUIPMENT);
    auto chances = config.Find<EquipmentRarityByLevelDropConfig>(level);
    auto sets = config.GetSetEquipmentByLevel(level);
    if (!chances || sets.empty())
        return {};
    auto rarity = PickByRate(chances->equipmentRarityRateDrop);
    if (rarity == chances->equipmentRarityRateDrop.end())
        return {};
    auto set = Random::Pick(sets);
    auto stat =
        config.GetEquipmentBaseStatByConfig(level, Constant::GetStatTypeByEquipmentType(type), rarity->rarityType);
    return EquipmentData(type, set, rarity->rarityType, level, stat, RollSubOpts(type, rarity->rarityType, level),
                         EquipmentGrade::Normal);
}

void GameResourceManager::SpawnRewardResourceVisual(Rewards rewards, Vec2 position, std::string earnSourceId,
                                                    ResourceEarnSourceType source)
{
    // This path pays into the wallet; equipment goes to the inventory by its own path.
    std::erase_if(rewards, [](auto& reward) { return reward.resourceType == ResourceType::Equipment; });
    if (rewards.empty())
        return;
    auto own = [=]
    {
        auto arrived = DataManager::Local<WalletData>().AddResource(rewards, source, false, earnSourceId);
        // The picture shows the first reward, so its amount is the one reported back, though all
        // are added.
        return arrived.front().resourceNumber;
    };
    GameplayVisualController::Instance().DisplayRewardVisual(rewards.front(), position, own);
}

void GameResourceManager::SpawnExpVisual(const EnemyModel& fallen)
{
    auto experience = CalculatorExpResource(fallen.expResourcesData, fallen.spawn.zoneLevel);
    GameplayVisualController::Instance().DisplayExpVisual(
        experience, fallen.position, [experience, id = fallen.entityId]
        { DataManager::Local<WalletData>().AddResource(experience, ResourceEarnSourceType::Gameplay, false, id); });
}

void GameResourceManager::DropEquipment(const EnemyModel& fallen)
{
    // A rate of 0.25 lets about one fall in four pass, and a rate of 1 passes each time.
    if (fallen.spawn.dropEquipmentRate < Random::Range(0.0f, 1.0f))
        return;
    if (auto equipment = CreateNewEquipmentData(fallen.spawn.zoneLevel))
        SpawnRewardEquipmentVisual(*equipment, fallen.CenterPosition());
}

void GameResourceManager::SpawnRewardEquipmentVisual(const EquipmentData& equipment, Vec2 position)
{
    GameplayVisualController::Instance().DisplayRewardEquipmentVisual(
        equipment, position,
        [equipment]
        {
            DataManager::Local<InventoryData>().AddEquipmentData(equipment);
            ToastManager::Instance().Show(equipment);
        });
}

// The valley

void WorldGameResourceManager::HandleEnemyDied(const EnemyModel& fallen)
{
    SpawnRewardResourceVisual(fallen.diedResourcesData, fallen.CenterPosition(), fallen.entityId);
    SpawnExpVisual(fallen);
    DropEquipment(fallen);
}

void WorldGameResourceManager::HandleObjectDestroyed(const ObjectModel& felled)
{
    SpawnRewardResourceVisual({felled.destroyedResourceData}, felled.CenterPosition(), felled.entityId);
}
