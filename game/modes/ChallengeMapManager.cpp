/*
 * Runs the common part of a trial's map: it starts the mode's loading, replaces floors, looks up
 * the chosen team and spawns it. Loading runs as a detached task, so its errors are caught here
 * and send the player back to the world map. The mode calls SetLoaded as its last step, which
 * opens the way for a win.
 */
#include "game/modes/ChallengeMapManager.h"

#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "game/core/ChallengeType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"

ChallengeMapManager::Places::Places(std::vector<Vec2> points) : _points(std::move(points))
{
    if (_points.empty())
        throw std::runtime_error("a floor has no place to stand");
    // With three points and a start at 2, Next gives the points 2, 0, 1 and then 2 again, so a
    // large team shares places.
    _next = size_t(Random::Range(0, int32_t(_points.size())));
}

void ChallengeMapManager::HandleDataLoaded()
{
    HoldWhileCovered().Forget();
    Begin().Forget();
}

Task<> ChallengeMapManager::Begin()
{
    try
    {
        co_await LoadAsync();
        co_return;
    }
    catch (const std::exception& error)
    {
        Log::Error("this trial can't begin: {}", error.what());
    }
    // This stands after the handler because C++ allows no co_await inside a catch block.
    hasSpawnedInitialHeroes = true;
    co_await SceneManager::LoadSceneAsync(SceneName::WORLD_MAP_SCENE_NAME);
}

void ChallengeMapManager::SetLoaded(GameStateEventType message)
{
    // Set before publishing, since the flow processors ask IsLoaded as soon as they get the
    // message.
    _isLoaded = true;
    Messenger::Publish(GameStateChangedMessage{message});
}

void ChallengeMapManager::LoadFloor(const std::string& key, const std::string& id)
{
    // Cleared first, so that a floor without enemies can't count as won while it is being
    // replaced.
    _isLoaded = false;
    if (_floor)
    {
        _floor->Hide();
        _floor->Object().Destroy();
    }
    SceneObject& floor = Templates::Instantiate(key, &Object(), false);
    floor.SetName(id);
    _floor = floor.Get<ChallengeFloor>();
    _floor->Show();
}

ChallengeMapManager::Team ChallengeMapManager::GetTeamOnChallenge(ChallengeType challengeType, int32_t challengeModeId)
{
    Team team;
    // Ids without a hero record are skipped, and the others keep their order, on which the choice
    // of the leader depends.
    for (auto& id : DataManager::Local<ChallengesData>().GetHeroIdsOnChallenge(challengeType, challengeModeId))
        if (auto hero = DataManager::Local<HeroesData>().FindHero(id))
            team.push_back(std::move(hero));
    return team;
}

Task<> ChallengeMapManager::SpawnHeroesAsync(Team team, std::vector<Vec2> points)
{
    Places places(std::move(points));
    // Each hero is awaited before the next, so they are created in the team's order.
    for (auto& hero : team)
        co_await EntitiesManager::Instance().CreateHeroAsync(hero->id, hero->level, MovementStrategyType::Follow,
                                                             places.Next(), Life());
}
