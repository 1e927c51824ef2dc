#include "game/gameplay/WorldMapManager.h"

#include "engine/base/Random.h"
#include "game/core/SceneManager.h"
#include "game/core/TransformUtility.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/player/LocalDataManager.h"

void WorldMapManager::HandleDataLoaded(CancelToken token)
{
    SpawnInitialHeroesAsync(token).Forget();
}

Task<> WorldMapManager::SpawnInitialHeroesAsync(CancelToken token)
{
    co_await SpawnTeam(TransformUtility::GetPositionsAroundPoint({54, 6}, 10, 1), MovementStrategyType::Follow, token);
    co_await MapManager::SpawnInitialHeroesAsync(token);
}

// The leader first, each on the next point.
Task<> WorldMapManager::SpawnTeam(std::vector<Vec2> points, MovementStrategyType strategy, CancelToken token)
{
    std::vector<std::shared_ptr<UserHeroFragmentData>> team;
    for (auto& hero : DataManager::Local().HeroFragments())
        if (hero->isSelected)
            team.push_back(hero);
    std::ranges::stable_sort(team, std::greater{}, [](auto& hero) { return hero->isLeader; });
    size_t index = size_t(Random::Range(0, int32_t(points.size())));
    for (auto& hero : team)
        co_await EntitiesManager::Instance().CreateHeroAsync(hero->id, hero->level, strategy,
                                                             points[++index % points.size()], token);
}

void WorldMapManager::HandleReviveMapTriggered(CancelToken token)
{
    SpawnTeam(TransformUtility::GetPositionsAroundPoint(DataManager::Transitioned().LastHeroStandPosition, 10, 1),
              MovementStrategyType::Follow, token)
        .Forget();
}

void WorldMapManager::HandleGiveUpMapTriggered(CancelToken token)
{
    SceneManager::LoadFakeSceneAsync([this, token] { return SpawnInitialHeroesAsync(token); }, 500)
        .Forget();
}

void WorldMapManager::HandleHeroTeamPickUpdated(CancelToken) {}
void WorldMapManager::HandleSingleHeroSpawned(const SingleHeroSpawnedMessage&, CancelToken) {}
void WorldMapManager::HandleHeroesGoToRestStation(const ChangeRestStateMessage&) {}
void WorldMapManager::HandleBaseMainBuildingFeatureUnlocked() {}
void WorldMapManager::HandlePortalButtonTriggered(CancelToken) {}
void WorldMapManager::HandleOutBasePortalGateTriggered(CancelToken) {}
void WorldMapManager::HandleInBasePortalGateTriggered(CancelToken) {}
void WorldMapManager::HandleOutBasePortalGateInMinimapTriggered(CancelToken) {}
void WorldMapManager::HandleInBasePortalGateInMinimapTriggered(CancelToken) {}
void WorldMapManager::HandleTeleportationSelected(const std::string&, const std::string&, CancelToken) {}
void WorldMapManager::HandleNewDayReset(CancelToken) {}
