#include "game/modes/TutorialMapManager.h"

#include "engine/base/Random.h"
#include "game/core/TimeManager.h"
#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/GateMessages.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/modes/TutorialMessages.h"
#include "game/player/FirebaseManager.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroRecords.h"
#include "game/player/TutorialData.h"
#include "game/presentation/Scatter.h"
#include "game/presentation/VisualConstant.h"

void TutorialMapManager::OnCreated()
{
    _chunk = World::Find<TutorialMapChunk>(true);
}

void TutorialMapManager::HandleDataLoaded(CancelToken token)
{
    _chunk->Show();
    SpawnInitialHeroesAsync(std::move(token)).Forget();
}

Task<> TutorialMapManager::SpawnInitialHeroesAsync(CancelToken token)
{
    auto points = _chunk->RandomHeroSpawnPositions();
    if (points.empty())
        points = {Object().Position()};
    auto point = size_t(Random::Range(0, int32_t(points.size())));
    for (auto& hero : WorldMapTeam::InOrder())
        co_await EntitiesManager::Instance().CreateHeroAsync(
            hero->id, Constant::MAX_HERO_LEVEL, MovementStrategyType::Follow, points[++point % points.size()], token);
    co_await Until([] { return !Scatter::IsAtWork(); }, token);  // the cover lifts when the land is dressed
    hasSpawnedInitialHeroes = true;
}

// There is no way back: from this gate on, the night ends in the boat, whatever happens.
void TutorialMapManager::HandleGateEventTriggered(const GateEventTriggeredMessage& message)
{
    MapManager::HandleGateEventTriggered(message);
    if (message.GateEventTriggeredType != GateEventTriggeredType::ApproachRestoreFogGate || !message.IsTriggeredEnter)
        return;
    DataManager::Local<TutorialData>().UpdatePassTutorialMap();
    _chunk->RestoreFogs();
    BringTheLateAlong();
    FirebaseManager::TrackTutorialEvent(TrackingKey::MAIN_HALL, "enter", 1,
                                        TimeManager::Instance().TotalElapsedTimeSinceStartUp());
}

// Heroes left on the other side of the fog could never die, and the night would not end.
void TutorialMapManager::BringTheLateAlong()
{
    Vec2 leader = EntitiesManager::Instance().MainHeroModel()->position;
    for (auto* hero : EntitiesManager::Instance().Heroes())
        if (NavigationManager::FindPath(hero->Position(), leader).empty())
            hero->PlaceAt(leader);
}

void TutorialMapManager::HandleTutorialDialogTriggered(const TutorialDialogTriggeredMessage& message, CancelToken token)
{
    if (message.TutorialDialogTriggerType != TutorialTriggerType::DropHero)
        return;
    Effects::Show(VFXKey::PORTAL_HERO_APPEAR_EFFECT_ID, message.SpawnPosition);
    JoinAsync(std::to_string(message.Id), message.SpawnPosition, MovementStrategyType::Follow, std::move(token))
        .Forget();
}

void TutorialMapManager::HandleSingleHeroSpawned(const SingleHeroSpawnedMessage& message, CancelToken token)
{
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    JoinAsync(message.HeroId, message.Position,
              leader ? leader->GetMovementStrategyType() : MovementStrategyType::Follow, std::move(token),
              message.Callback)
        .Forget();
}

Task<> TutorialMapManager::JoinAsync(std::string heroId, Vec2 position, MovementStrategyType strategy,
                                     CancelToken token, std::function<void()> callback)
{
    auto& entities = EntitiesManager::Instance();
    Vec2 target = entities.MainHeroModel() ? entities.MainHeroModel()->position : position;
    co_await entities.CreateHeroSaveAsync(std::move(heroId), Constant::MAX_HERO_LEVEL, strategy, position,
                                          NavigationManager::PlacesAround(target).front(), std::move(token),
                                          std::move(callback));
}
