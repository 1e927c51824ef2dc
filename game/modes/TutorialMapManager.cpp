/*
 * Puts the heroes of the tutorial on its one map chunk: the team at the start and on a new try,
 * and others as they join. A DropHero trigger and a freed captive's message both end in JoinAsync.
 * Entering the gate of the returning fog marks the map as passed; the flow processor and the
 * chunk's immortal enemies depend on that mark.
 */
#include "game/modes/TutorialMapManager.h"

#include "engine/base/Random.h"
#include "game/core/Listen.h"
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
    Listen(*this, &TutorialMapManager::HandleSingleHeroSpawned);
    Listen(*this, &TutorialMapManager::HandleTutorialDialogTriggered);
}

void TutorialMapManager::HandleDataLoaded()
{
    _chunk->Show();
    SpawnInitialHeroesAsync().Forget();
}

Task<> TutorialMapManager::SpawnInitialHeroesAsync()
{
    auto points = _chunk->RandomHeroSpawnPositions();
    if (points.empty())
        points = {Object().Position()};
    // Starts at a random point and takes the next one for each hero, wrapping round: with 3 points
    // and a start of 2 the heroes get points 0, 1, 2 and then 0 again. The fallback above keeps
    // the list from being empty, which the remainder needs.
    auto point = size_t(Random::Range(0, int32_t(points.size())));
    for (auto& hero : WorldMapTeam::InOrder())
        co_await EntitiesManager::Instance().CreateHeroAsync(
            hero->id, Constant::MAX_HERO_LEVEL, MovementStrategyType::Follow, points[++point % points.size()], Life());
    co_await Until([] { return !Scatter::IsAtWork(); }, Life());  // the cover lifts when the land is dressed
    hasSpawnedInitialHeroes = true;
}

// There is no way back: from this gate on, the night ends in the boat, whatever happens.
void TutorialMapManager::HandleGateEventTriggered(const GateEventTriggeredMessage& message)
{
    MapManager::HandleGateEventTriggered(message);
    if (message.GateEventTriggeredType != GateEventTriggeredType::ApproachRestoreFogGate || !message.IsTriggeredEnter)
        return;
    // The mark comes first, since from here on a death must no longer lead to a new try. The late
    // are looked for only after the fogs were told to return, because with the fogs lifted they
    // could still have a path.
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

void TutorialMapManager::HandleTutorialDialogTriggered(const TutorialDialogTriggeredMessage& message)
{
    if (message.TutorialDialogTriggerType != TutorialTriggerType::DropHero)
        return;
    Effects::Show(VFXKey::PORTAL_HERO_APPEAR_EFFECT_ID, message.SpawnPosition);
    // For this type the message's Id is the hero's id, passed on as text: 7 becomes "7".
    JoinAsync(std::to_string(message.Id), message.SpawnPosition, MovementStrategyType::Follow).Forget();
}

void TutorialMapManager::HandleSingleHeroSpawned(const SingleHeroSpawnedMessage& message)
{
    // A joining hero takes over how the leader moves at this moment, and follows if there is no
    // leader.
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    JoinAsync(message.HeroId, message.Position,
              leader ? leader->GetMovementStrategyType() : MovementStrategyType::Follow, message.Callback)
        .Forget();
}

// Takes heroId and callback by value, because the callers don't wait and the message they came
// from may be gone before the hero has arrived.
Task<> TutorialMapManager::JoinAsync(std::string heroId, Vec2 position, MovementStrategyType strategy,
                                     std::function<void()> callback)
{
    auto& entities = EntitiesManager::Instance();
    // Without a leader the hero heads for a place near his own starting position.
    Vec2 target = entities.MainHeroModel() ? entities.MainHeroModel()->position : position;
    co_await entities.CreateHeroSaveAsync(std::move(heroId), Constant::MAX_HERO_LEVEL, strategy, position,
                                          NavigationManager::PlacesAround(target).front(), Life(), std::move(callback));
}
