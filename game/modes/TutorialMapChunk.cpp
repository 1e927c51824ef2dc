#include "game/modes/TutorialMapChunk.h"

#include "engine/app/Time.h"
#include "game/entities/Effects.h"
#include "game/entities/EntityModel.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/player/TutorialData.h"
#include "game/presentation/Scatter.h"
#include "game/presentation/VisualConstant.h"

namespace
{
constexpr double PATIENCE = 20;                // seconds until the immortal enemies come in any case
constexpr int64_t ONE_AFTER_THE_OTHER = 1500;  // milliseconds between them
}

void TutorialMapChunk::SetUpShow()
{
    MapArea::SetUpShow();
    if (!std::exchange(_hasSpawnedEntitiesInZones, true))
        SpawnEntitiesInZonesAsync().Forget();
}

void TutorialMapChunk::RestoreFogs()
{
    for (auto* fog : Object().GetAllInChildren<MapFog>(true))
        fog->PlayReappearAnimation();
}

// Enemies come after the plants, because only then is it known where there is room.
Task<> TutorialMapChunk::SpawnEntitiesInZonesAsync()
{
    co_await Until([] { return !Scatter::IsAtWork(); }, Life());
    for (auto* zone : MapZones())
    {
        if (zone->isImmortalZone)
            continue;
        auto entities = co_await SpawnEntitiesAsync(zone->GetTutorialSpawnedZonesInfo());
        if (auto& called = zone->triggeredZoneImmortal)
            SpawnImmortalEntitiesAsync(called, std::move(entities)).Forget();
    }
}

// Immortal enemies appear when the guards have fallen, but never before the fog has closed behind the team: a team that
// died earlier would start again with them in its way. After the fog has closed they also come after some time, so that
// the night ends even for a player who fights nobody. Their lord comes first and alone, so that the player notices him.
Task<> TutorialMapChunk::SpawnImmortalEntitiesAsync(Ref<MapZoneImmortal> zone, Entities guards)
{
    auto haveFallen = [&] { return std::ranges::all_of(guards, [](auto& guard) { return guard->IsDead(); }); };
    co_await Until([] { return DataManager::Local<TutorialData>().HasPassedTutorialMap(); }, Life());
    double latest = Time::ScaledNow() + PATIENCE;
    co_await Until([&] { return haveFallen() || Time::ScaledNow() >= latest; }, Life());
    for (auto& info : zone->GetTutorialSpawnedZonesInfo())
    {
        for (Vec2 point : info.randomSpawnedPoints)
            Effects::Show(VFXKey::IMMORTAL_ENEMY_APPEAR_EFFECT_ID, point);
        co_await SpawnEntitiesAsync({info});
        co_await Delay(ONE_AFTER_THE_OTHER, Life());
    }
}
