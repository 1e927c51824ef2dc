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
constexpr double PATIENCE = 20;                // seconds
constexpr int64_t ONE_AFTER_THE_OTHER = 1500;  // milliseconds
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

// Once the land is dressed one sees where there is room.
Task<> TutorialMapChunk::SpawnEntitiesInZonesAsync()
{
    co_await Until([] { return !Scatter::IsAtWork(); }, Life());
    for (auto* zone : MapZones())
    {
        if (zone->isImmortalZone)
            continue;
        auto entities = co_await SpawnEntitiesAsync(zone->GetTutorialSpawnedZonesInfo(), Life());
        if (auto& called = zone->triggeredZoneImmortal)
            SpawnImmortalEntitiesAsync(called, std::move(entities)).Forget();
    }
}

// They also wait until the fog has closed behind the team: whoever fell to them earlier would begin the night anew,
// with them in his way. From then on the night must come to its end, also for a player who runs about and fights
// nobody. Their lord comes first and alone, so that he is seen.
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
        co_await SpawnEntitiesAsync({info}, Life());
        co_await Delay(ONE_AFTER_THE_OTHER, Life());
    }
}
