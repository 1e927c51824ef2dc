/*
 * Decides which marks on the ground the player is aware of and in which direction the team best
 * leaves them. Attention remembers its roll for each living mark, so the same one must serve from
 * one Marks to the next.
 */
#include "tests/game/Marks.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"

bool Attention::Notices(const MarkedGround::Marked& mark)
{
    std::erase_if(_looks, [](auto& look) { return look.mark.expired(); });
    auto look = std::ranges::find(_looks, mark, [](auto& look) { return look.mark.lock(); });
    if (look == _looks.end())
    {
        // Rolled once for each mark, at first sight; an overlooked one gets INFINITY and is never
        // noticed.
        bool isOverlooked = Random::Range(0.0f, 1.0f) < _overlooked;
        double noticed = Time::ScaledNow() + Random::Range(_quickest, _slowest);
        look = _looks.insert(look, {mark, isOverlooked ? INFINITY : noticed});
    }
    return Time::ScaledNow() >= look->noticed;
}

Marks::Marks(Attention& attention) : _marks(MarkedGround::All())
{
    std::erase_if(_marks, [&](auto& mark) { return !attention.Notices(mark); });
}

size_t Marks::Count(Vec2 way) const
{
    auto isMarked = [&](auto* hero)
    {
        return std::ranges::any_of(_marks,
                                   [&](auto& mark) { return (*mark)(hero->Position() + way) < MarkedGround::BODY; });
    };
    return size_t(std::ranges::count_if(EntitiesManager::Instance().Heroes(), isMarked));
}

Vec2 Marks::WayOut(Vec2 boss) const
{
    Vec2 team = EntitiesManager::Instance().MainHeroModel()->position, best;
    float least = INFINITY;
    for (float degrees = 0; degrees < 360; degrees += 22.5f)
    {
        Vec2 way = Rotate({1, 0}, degrees);
        // One hero on a mark at one step weighs as much as 20 units of distance from the boss; 16
        // ways are tried.
        float worth = 0.05f * Distance(team + way, boss);
        for (float step : {1, 2, 3, 4})
            worth += float(Count(way * step));
        if (worth < least)
            best = way, least = worth;
    }
    return best;
}
