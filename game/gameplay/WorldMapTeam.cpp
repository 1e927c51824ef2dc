/*
 * Answers questions about the team and puts it on the map. Two sources are used: InOrder reads the
 * player's saved selection, while Middle, IsFighting and HidesAFace look at the heroes who are on
 * the map now. Appear goes from the first to the second by creating an entity for each selected
 * hero, and Revive is Appear at the place of the last stand.
 */
#include "game/gameplay/WorldMapTeam.h"

#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/MapManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"

std::vector<std::shared_ptr<UserHeroFragmentData>> WorldMapTeam::InOrder()
{
    std::vector<std::shared_ptr<UserHeroFragmentData>> team;
    for (auto& hero : DataManager::Local<HeroesData>().HeroFragments())
        if (hero->isSelected)
            team.push_back(hero);
    // Sorting by a flag with greater puts true first, and the stable sort keeps the others in
    // their saved order: A, B, C with B as leader become B, A, C.
    std::ranges::stable_sort(team, std::greater{}, [](auto& hero) { return hero->isLeader; });
    return team;
}

std::optional<Vec2> WorldMapTeam::Middle()
{
    auto& heroes = EntitiesManager::Instance().Heroes();
    // Avoids a division by zero; callers also use the empty result as the sign that no hero is
    // left.
    if (heroes.empty())
        return {};
    Vec2 sum;
    for (auto* hero : heroes)
        sum += hero->Position();
    return sum / float(heroes.size());
}

// Figures are drawn over those behind them.
bool WorldMapTeam::HidesAFace(Vec2 place)
{
    // The greatest distance to each side, not the full size. An offset of (0.5, 0.9) is too close;
    // (0.8, 0) is not, since the limits themselves are excluded.
    constexpr Vec2 FACE{0.8f, 1};
    auto isClose = [place](Vec2 other)
    { return std::abs(place.x - other.x) < FACE.x && std::abs(place.y - other.y) < FACE.y; };
    return std::ranges::any_of(EntitiesManager::Instance().Heroes(), [&](auto* hero)
                               { return isClose(hero->Position()) || isClose(hero->Hero().formationPosition); });
}

// A resting team ignores its enemies.
bool WorldMapTeam::IsFighting()
{
    return std::ranges::any_of(EntitiesManager::Instance().Heroes(),
                               [](auto* entity)
                               {
                                   auto& hero = entity->Hero();
                                   auto* target = hero.currentTargetedTarget.Get();
                                   return !hero.IsResting() && target && !target->IsDead() &&
                                          target->Model().IsEnemyOrBoss();
                               });
}

Task<> WorldMapTeam::Appear(std::vector<Vec2> places, CancelToken token)
{
    // The first place decides for the whole team, so the list must not be empty and its places
    // should lie together.
    bool isAtRest = MapManager::Instance().CanRestAt(places.front());
    auto strategy = isAtRest ? MovementStrategyType::Spread : MovementStrategyType::Follow;
    size_t next = 0;
    for (auto& hero : InOrder())
        co_await EntitiesManager::Instance().CreateHeroAsync(hero->id, hero->level, strategy,
                                                             places[next++ % places.size()], token);
}

Task<> WorldMapTeam::Revive(CancelToken token)
{
    // The place is read when Revive is called, not when the task is awaited.
    return Appear(NavigationManager::PlacesAround(DataManager::Transitioned().LastHeroStandPosition), std::move(token));
}
