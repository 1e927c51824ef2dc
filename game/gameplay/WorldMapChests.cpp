#include "game/gameplay/WorldMapChests.h"

#include "engine/drawing/FogLayer.h"
#include "game/config/WorldTables.h"
#include "game/core/GameExtensions.h"
#include "game/core/Keys.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/PoolManager.h"
#include "game/core/ScreenUtility.h"
#include "game/core/TickManager.h"
#include "game/entities/WarningMessages.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/player/AdsManager.h"
#include "game/player/LocalDataManager.h"
#include "game/presentation/VisualConstant.h"
#include "game/screens/map/TreasureChestModalData.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowNavigator.h"

namespace
{
RowRef<WorldChestConfigItem> RowOf(ChestType type)
{
    auto row = DataManager::Config().Find<WorldChestConfig>(type);
    return row ? row : throw AssetError(fmt::format("there is no row for chests of the kind {}", ToText(type)));
}

bool IsInFog(const WorldMapChunk& chunk, Vec2 point)
{
    return std::ranges::any_of(chunk.Object().GetAllInChildren<FogLayer>(),
                               [&](auto* fog) { return fog->Covers(point); });
}

void Warn(SceneObject& chest, bool isShown)
{
    Messenger::Publish(ObjectWarningUpdatedMessage{ObjectWarningType::Chest, chest, {}, isShown});
}

// As much as for an advertisement; but nobody has opened it, and no quest counts it.
void ClaimMissedChest(ResourceData reward, const WorldChestConfigItem& row)
{
    auto& player = DataManager::Local();
    if (!player.CanSpawnChest())
        return;
    reward.resourceNumber *= row.scaleAds;
    if (reward.resourceType != row.resourceTypeIgnoreScaleLevel)
        reward.resourceNumber *= row.GetRatioScaleReturnResource(player.PlayerLevel());
    player.SubtractValueCurrentRemaining();
    player.AddResource(reward, ResourceEarnSourceType::TreasureChest, true,
                       GameExtensions::ToTrackingFormat(ResourceEarnSourceType::TreasureChest), true);
    auto& toasts = ToastManager::Instance();
    toasts.ShowToastWithVisualResource(reward, {}, Constant::SPREAD_VALUE_RESOURCE_VISUAL);
    toasts.Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::CLAIM_MISSING_TREASURE_SUCCESS),
                ToastVisualType::Text);
}
}

Vec2 WorldMapChests::ClosestChestPoint()
{
    Vec2 closest;
    float least = std::numeric_limits<float>::max();
    Vec2 team = WorldMapTeam::Middle().value_or(Vec2{});
    for (auto* chunk : WorldMapManager::Instance().ActiveMapChunks())
        for (Vec2 point : chunk->ChestSpawnPositions())
            if (float distance = SquaredDistance(point, team);
                distance < least && ScreenUtility::IsPositionOffScreen(point) && !IsInFog(*chunk, point))
            {
                least = distance;
                closest = point;
            }
    return closest;
}

// A chest on the map

WorldMapChests::Chest WorldMapChests::Spawn(ChestType type, Vec2 point, std::function<void()> opened,
                                            std::function<void()> expired)
{
    auto row = RowOf(type);
    SceneObject& object = PoolManager::Take(row->chestId, point);
    object.Get<ChestGate>()->Init(row->ChestResourceData(), type, std::move(opened));
    return {object, TickManager::Instance().AddUnownedTimer(row->existTime, std::move(expired))};
}

void WorldMapChests::Remove(Chest& chest)
{
    TickManager::Instance().RemoveUnownedTimer(chest.lifetimeTickId);
    if (chest.object)
        PoolManager::Remove(*chest.object);
    chest = {};
}

// Where a boss fell

void WorldMapChests::SpawnBossChest(Vec2 point)
{
    if (!DataManager::Local().CanSpawnChest())
        return;
    Remove(_presentBossChest);
    auto remove = [this] { Remove(_presentBossChest); };
    _presentBossChest = Spawn(ChestType::Boss, point, remove, remove);
}

// Now and then

void WorldMapChests::SpawnRandomChest()
{
    if (!_presentRandomChest.object)
        CountdownSpawnRandomChest(RowOf(ChestType::Random)->respawnDelay);
}

void WorldMapChests::CountdownSpawnRandomChest(float delay)
{
    TickManager::Instance().RemoveUnownedTimer(std::exchange(_countdownRespawnRandomChestTickId, 0));
    if (DataManager::Local().CanSpawnChest())
        _countdownRespawnRandomChestTickId =
            TickManager::Instance().AddUnownedTimer(delay, [this] { TrySpawnRandomChest(); });
}

void WorldMapChests::TrySpawnRandomChest()
{
    Vec2 point = ClosestChestPoint();
    if (point == Vec2{} || !AdsManager::Instance().IsRewardAdsAvailable())
        return CountdownSpawnRandomChest(Constant::DELAY_RECHECK_RANDOM_CHEST);
    _presentRandomChest = Spawn(
        ChestType::Random, point, [this] { RemovePresentRandomChest(false); },
        [this] { RemovePresentRandomChest(true); });
    Warn(*_presentRandomChest.object, true);
}

void WorldMapChests::RemovePresentRandomChest(bool isMissed)
{
    if (_presentRandomChest.object)
    {
        Warn(*_presentRandomChest.object, false);
        Remove(_presentRandomChest);
        if (isMissed)
            OfferMissedChest();
    }
    SpawnRandomChest();
}

void WorldMapChests::OfferMissedChest()
{
    auto row = RowOf(ChestType::Random);
    ResourceData reward = row->ChestResourceData();
    if (DataManager::Local().HasApplySkipAds())
        ClaimMissedChest(reward, *row);
    else if (AdsManager::Instance().IsRewardAdsAvailable())
        WindowNavigator::Instance()
            .LoadModal({ModalId::TREASURE_CHEST},
                       std::make_shared<TreasureChestModalData>(reward, ChestType::Random, true))
            .Forget();
}
