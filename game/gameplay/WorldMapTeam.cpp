#include "game/gameplay/WorldMapTeam.h"

#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/MapManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/skills/SkillModel.h"

std::vector<std::shared_ptr<UserHeroFragmentData>> WorldMapTeam::InOrder()
{
    std::vector<std::shared_ptr<UserHeroFragmentData>> team;
    for (auto& hero : DataManager::Local<HeroesData>().HeroFragments())
        if (hero->isSelected)
            team.push_back(hero);
    std::ranges::stable_sort(team, std::greater{}, [](auto& hero) { return hero->isLeader; });
    return team;
}

std::optional<Vec2> WorldMapTeam::Middle()
{
    auto& heroes = EntitiesManager::Instance().Heroes();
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
    bool isAtRest = MapManager::Instance().CanRestAt(places.front());
    auto strategy = isAtRest ? MovementStrategyType::Spread : MovementStrategyType::Follow;
    size_t next = 0;
    for (auto& hero : InOrder())
        co_await EntitiesManager::Instance().CreateHeroAsync(hero->id, hero->level, strategy,
                                                             places[next++ % places.size()], token);
}

// Reviving must not win a boss fight. So the boss recovers, too, and the team meets him as it did at first: it stands
// together before him, and his skills are ready. All around him it would be safe from most of his blows.
Task<> WorldMapTeam::Revive(CancelToken token)
{
    constexpr float RECOVERED = 0.9f;  // share of the health that he had lost
    constexpr float BEFORE_HIM = 4;    // units
    Vec2 place = DataManager::Transitioned().LastHeroStandPosition;
    for (auto& boss : EntitiesManager::Instance().EnemyModels())
    {
        if (!boss->KeepsCourt() || !boss->IsHurt())
            continue;
        boss->BuffHp((boss->MaxHp() - boss->CurrentHp()) * RECOVERED);
        for (auto& skill : boss->SkillModels())
            skill->EndRecharge();
        if (Distance(place, boss->originalPosition) > boss->spawn.court)
            continue;  // the team has left him, and fell elsewhere
        Vec2 way = (place - boss->position).Normalized() * BEFORE_HIM;
        if (Dot(way, boss->originalPosition - boss->position) < 0)
            way = -way;  // not out of his court
        place = NavigationManager::WithinSightOf(boss->position, way);
    }
    return Appear(NavigationManager::PlacesAround(place), std::move(token));
}
