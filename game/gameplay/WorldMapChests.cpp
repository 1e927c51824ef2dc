#include "game/gameplay/WorldMapChests.h"

#include "engine/tasks/Wait.h"
#include "game/config/WorldTables.h"
#include "game/core/GameExtensions.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/PoolManager.h"
#include "game/core/ResourceSource.h"
#include "game/core/ScreenUtility.h"
#include "game/core/TickManager.h"
#include "game/entities/WarningMessages.h"
#include "game/gameplay/CalmMoment.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/player/AdsManager.h"
#include "game/player/MapData.h"
#include "game/player/QuestsData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestManager.h"
#include "game/ui/ToastManager.h"
#include "game/ui/TreasureChestModalData.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
RowRef<WorldChestConfigItem> RowOf(ChestType type)
{
    auto row = DataManager::Config().Find<WorldChestConfig>(type);
    return row ? row : throw AssetError(fmt::format("there is no row for chests of the kind {}", ToText(type)));
}

void Warn(SceneObject& chest, bool isShown)
{
    Messenger::Publish(ObjectWarningUpdatedMessage{ObjectWarningType::Chest, chest, {}, isShown});
}

// A missed chest holds as much as after an advertisement. Quests don't count it, because nobody opened it.
std::optional<ResourceData> ClaimMissedChest(ResourceData reward, const WorldChestConfigItem& row)
{
    auto& player = DataManager::Local<MapData, WalletData>();
    if (!player.CanSpawnChest())
        return {};
    reward.resourceNumber *= row.scaleAds;
    if (reward.resourceType != row.resourceTypeIgnoreScaleLevel)
        reward.resourceNumber *= row.GetRatioScaleReturnResource(player.PlayerLevel());
    player.SubtractValueCurrentRemaining();
    return player.AddResource(reward, ResourceEarnSourceType::TreasureChest, true,
                              GameExtensions::ToTrackingFormat(ResourceEarnSourceType::TreasureChest), true);
}
}

// The nearest point for a chest that is off the screen and not in the fog; (0, 0) when there is none. The story's chest
// lies where one of the last two lay only when nothing else is left: it would send the team to and fro.
Vec2 WorldMapChests::ClosestChestPoint(const std::vector<WorldMapChunk*>& chunks) const
{
    constexpr float LAST = 1e6f;  // beyond the map
    Vec2 closest;
    float least = std::numeric_limits<float>::max();
    Vec2 team = WorldMapTeam::Middle().value_or(Vec2{});
    bool isPromised = IsPromised();
    for (auto* chunk : chunks)
        for (Vec2 point : chunk->ChestSpawnPositions())
            if (float distance =
                    SquaredDistance(point, team) + (isPromised && std::ranges::count(_latest, point) ? LAST : 0);
                distance < least && ScreenUtility::IsPositionOffScreen(point) && !chunk->IsInFog(point))
            {
                least = distance;
                closest = point;
            }
    return closest;
}

Vec2 WorldMapChests::ClosestChest() const
{
    Vec2 team = WorldMapTeam::Middle().value_or(Vec2{}), closest;
    for (auto* chest : {&_presentRandomChest, &_presentBossChest})
        if (chest->object &&
            (closest == Vec2{} || SquaredDistance(chest->object->Position(), team) < SquaredDistance(closest, team)))
            closest = chest->object->Position();
    return closest;
}

// A chest on the map

WorldMapChests::Chest WorldMapChests::Spawn(ChestType type, Vec2 point, std::function<void()> opened,
                                            std::function<void()> expired)
{
    auto row = RowOf(type);
    SceneObject& object = PoolManager::Take(row->chestId, point);
    object.Get<ChestGate>()->Init(row->ChestResourceData(), type, std::move(opened));
    return {object, expired ? TickManager::Instance().AddUnownedTimer(row->existTime, std::move(expired)) : 0};
}

void WorldMapChests::Remove(Chest& chest)
{
    TickManager::Instance().RemoveUnownedTimer(chest.lifetimeTickId);
    if (chest.object)
        PoolManager::Remove(*chest.object);
    chest = {};
}

// Chests where a boss fell

void WorldMapChests::SpawnBossChest(Vec2 point)
{
    if (!DataManager::Local<MapData>().CanSpawnChest())
        return;
    Remove(_presentBossChest);
    auto remove = [this] { Remove(_presentBossChest); };
    _presentBossChest = Spawn(ChestType::Boss, point, remove, remove);
}

// Chests now and then

bool WorldMapChests::IsPromised()
{
    return Singleton::Of<QuestManager>().IsStoryWaitingFor(GameActionType::OpenTreasureChest);
}

// While the story asks for a chest, the day's limit grows by one if it must, and a chest that lies there stays until it
// is opened.
void WorldMapChests::SpawnRandomChest()
{
    bool isPromised = IsPromised();
    if (isPromised && !DataManager::Local<MapData>().CanSpawnChest())
        DataManager::Local<MapData>().AllowAnotherChest();
    if (isPromised)
        TickManager::Instance().RemoveUnownedTimer(std::exchange(_presentRandomChest.lifetimeTickId, 0));
    if (!_presentRandomChest.object)
        CountdownSpawnRandomChest(isPromised ? 0 : RowOf(ChestType::Random)->respawnDelay);
}

void WorldMapChests::CountdownSpawnRandomChest(float delay)
{
    TickManager::Instance().RemoveUnownedTimer(std::exchange(_countdownRespawnRandomChestTickId, 0));
    if (DataManager::Local<MapData>().CanSpawnChest())
        _countdownRespawnRandomChestTickId =
            TickManager::Instance().AddUnownedTimer(delay, [this] { TrySpawnRandomChest(); });
}

// The story's chest stays until it is opened, because a quest leads to it. It may lie in any chunk, but rather in the
// team's own: to the nearest point of another one the way may be long.
void WorldMapChests::TrySpawnRandomChest()
{
    auto& map = WorldMapManager::Instance();
    bool isPromised = IsPromised();
    auto* here = isPromised ? map.ChunkAt(WorldMapTeam::Middle().value_or(Vec2{})) : nullptr;
    Vec2 point = here ? ClosestChestPoint({here}) : Vec2{};
    if (point == Vec2{})
        point = ClosestChestPoint(isPromised ? map.Chunks() : map.ActiveMapChunks());
    if (point == Vec2{} || (!isPromised && !AdsManager::Instance().IsRewardAdsAvailable()))
        return CountdownSpawnRandomChest(Constant::DELAY_RECHECK_RANDOM_CHEST);
    _latest = {point, _latest.front()};
    std::function<void()> expired;
    if (!isPromised)
        expired = [this] { RemovePresentRandomChest(true); };
    _presentRandomChest =
        Spawn(ChestType::Random, point, [this] { RemovePresentRandomChest(false); }, std::move(expired));
    if (!isPromised)
        Warn(*_presentRandomChest.object, true);
}

void WorldMapChests::RemovePresentRandomChest(bool isMissed)
{
    if (_presentRandomChest.object)
    {
        Warn(*_presentRandomChest.object, false);
        Remove(_presentRandomChest);
        if (isMissed)
            KeepMissedChest();
    }
    CountdownSpawnRandomChest(RowOf(ChestType::Random)->respawnDelay);
}

void WorldMapChests::KeepMissedChest()
{
    auto row = RowOf(ChestType::Random);
    if (DataManager::Local<ShopData>().HasApplySkipAds())
    {
        if (auto reward = ClaimMissedChest(row->ChestResourceData(), *row))
        {
            _untold.push_back(*reward);
            if (_untold.size() == 1)
                TellOfMissedChests().Forget();
        }
    }
    else if (!std::exchange(_isMissedChestKept, true))
        OfferMissedChest().Forget();
}

// Paid at once, told where the team rests: in a fight nobody has eyes for it. Over an offer it would look like a part
// of that, and offers open in the first calm frame.
Task<> WorldMapChests::TellOfMissedChests()
{
    CalmMoment calm;
    auto life = WorldMapManager::Instance().Life();
    co_await Until([&] { return calm.IsNow(); }, life);
    co_await NextFrame(life);
    co_await Until([&] { return calm.IsNow(); }, life);
    auto& toasts = ToastManager::Instance();
    toasts.ShowToastWithVisualResource(std::exchange(_untold, {}));
    toasts.Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::CLAIM_MISSING_TREASURE_SUCCESS));
}

// Offers wait until the team rests. If several chests were missed by then, one is offered.
Task<> WorldMapChests::OfferMissedChest()
{
    CalmMoment calm;
    co_await Until([&] { return calm.IsNow(); }, WorldMapManager::Instance().Life());
    _isMissedChestKept = false;
    if (!DataManager::Local<MapData>().CanSpawnChest() || !AdsManager::Instance().IsRewardAdsAvailable())
        co_return;
    auto data = std::make_shared<TreasureChestModalData>(RowOf(ChestType::Random)->ChestResourceData(),
                                                         ChestType::Random, true);
    co_await WindowNavigator::Instance().LoadModal({ModalId::TREASURE_CHEST}, std::move(data));
}
