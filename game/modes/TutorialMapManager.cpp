#include "game/modes/TutorialMapManager.h"

#include "game/core/TransformUtility.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/player/LocalDataManager.h"

namespace
{
constexpr int32_t TUTORIAL_HERO_LEVEL = 70;
}

// Around its object, the leader first.
Task<> TutorialMapManager::SpawnInitialHeroesAsync(CancelToken token)
{
    std::vector<std::shared_ptr<UserHeroFragmentData>> team;
    for (auto& hero : DataManager::Local().HeroFragments())
        if (hero->isSelected)
            team.push_back(hero);
    std::ranges::stable_sort(team, std::greater{}, [](auto& hero) { return hero->isLeader; });
    auto places = TransformUtility::GetPositionsAroundPoint(Object().Position(), int32_t(team.size()), 1);
    for (size_t i = 0; i < team.size(); i++)
        co_await EntitiesManager::Instance().CreateHeroAsync(team[i]->id, TUTORIAL_HERO_LEVEL,
                                                             MovementStrategyType::Follow, places[i], token);
    co_await MapManager::SpawnInitialHeroesAsync(token);
}
