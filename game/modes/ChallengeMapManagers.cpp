/*
 * Fills the vault and the tower floors with their fighters. Each mode reads the chosen stage or
 * floor from the data carried between scenes, loads one floor object, spawns both sides and
 * reports the map as loaded at the very end. That report must stay last, because a win is possible
 * from then on as soon as no enemy is left.
 */
#include "game/modes/ChallengeMapManagers.h"

#include "game/config/ModeTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/modes/ModeConstant.h"
#include "game/player/DataManager.h"

namespace
{
constexpr const char* VAULT = "Golden_Vault";
}

Task<> GoldenChallengeMapManager::LoadAsync()
{
    LoadFloor(VAULT, VAULT);
    int32_t stage = DataManager::Transitioned().GoneToGoldenChallengeStageIndex;
    // The stage selects what each zone spawns. The zones are awaited in turn, and the heroes come
    // after the last of them.
    for (auto* zone : Floor().MapZones())
        co_await Floor().SpawnEntitiesAsync(zone->GetGoldenChallengeSpawnedZonesInfo(stage));
    co_await SpawnHeroesAsync(GetTeamOnChallenge(ChallengeType::Golden, -1), Floor().HeroFloorStandPositions());
    hasSpawnedInitialHeroes = true;
    SetLoaded(GameStateEventType::ChallengeModeLoaded);
}

// All floors of a tower look alike.
Task<> TowerTrialChallengeMapManager::LoadAsync()
{
    auto& past = DataManager::Transitioned();
    auto mode = past.GoneToTowerTrialChallengeModeType;
    auto key = Constant::GetTowerTrialChallengeObjectFloorId(mode);
    LoadFloor(key, key);
    // Here the heroes come before their opponents, and the flag for the first heroes is set
    // without waiting for the enemies.
    co_await SpawnHeroesAsync(GetTeamOnChallenge(ChallengeType::TowerTrial, int32_t(mode)),
                              Floor().HeroFloorStandPositions());
    hasSpawnedInitialHeroes = true;
    co_await SpawnOpponentHeroesAsync();
    for (auto* zone : Floor().MapZones())
        co_await Floor().SpawnEntitiesAsync(
            zone->GetTowerTrialChallengeSpawnedZonesInfo(mode, past.GoneToTowerTrialChallengeFloorIndex));
    // Both the opposing heroes and the zones' enemies have been spawned by now, so beating the
    // first few of them early can't win the trial.
    SetLoaded(GameStateEventType::ChallengeModeLoaded);
}

Task<> TowerTrialChallengeMapManager::SpawnOpponentHeroesAsync()
{
    auto& past = DataManager::Transitioned();
    auto floor = DataManager::Config().GetTowerTrialFloorInfoData(past.GoneToTowerTrialChallengeModeType,
                                                                  past.GoneToTowerTrialChallengeFloorIndex);
    // Throws if the floor has no opponent points, which ends the loading. If there are more
    // opponents than points, the places repeat.
    Places places(Floor().OpponentHeroFloorStandPositions());
    for (auto& opponent : floor->spawnedOpponentHeroesData)
        co_await EntitiesManager::Instance().CreateHeroBossAsync(
            {.id = opponent.heroId,
             .level = opponent.heroLevel,
             .position = places.Next(),
             .zoneLevel = -1,  // gives all its experience, whatever the player's level
             .markRespawnable = false,
             .activatedSqrRange = Constant::ENEMY_ACTIVATED_SQR_RANGE,
             .detectedSqrRange = Constant::ENEMY_DETECTED_SQR_RANGE},
            opponent.hpScaleFactor, Life());
}
