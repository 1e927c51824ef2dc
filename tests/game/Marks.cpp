#include "tests/game/Marks.h"

#include "engine/drawing/SpriteRenderer.h"
#include "game/entities/DamageBox.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/skills/enemy/Indicators.h"

Marks::Marks()
{
    constexpr float EDGE = 0.5f;
    for (auto* circle : World::FindAll<CircleIndicator>())
    {
        Vec2 middle = circle->Object().Position();
        float radius = circle->Object().LocalScale().x / 2 + EDGE, half = 180;
        auto* cone = circle->Object().Find("holder");
        if (cone)
            half = cone->Find("outline")->Get<SpriteRenderer>()->look.sector / 2 + 10;
        Vec2 ahead = Rotate({0, 1}, cone ? cone->Rotation() : 0);
        _marks.emplace_back(
            [=](Vec2 place)
            {
                Vec2 way = place - middle;
                return way.Length() < radius && Dot(way.Normalized(), ahead) >= std::cos(ToRadians(half));
            });
    }
    for (auto* box : World::FindAll<BoxIndicator>())
    {
        auto& mark = box->Object();
        Vec2 size = mark.LocalScale(), from = mark.Position(), ahead = Rotate({0, 1}, mark.Rotation());
        if (mark.Parent())  // those of a cross lie around their middle
            from -= ahead * (size.y / 2);
        _marks.emplace_back(
            [=](Vec2 place)
            {
                Vec2 way = place - from;
                float along = Dot(way, ahead), beside = std::abs(Dot(way, Rotate(ahead, 90)));
                return along > -EDGE && along < size.y + EDGE && beside < size.x / 2 + EDGE;
            });
    }
    for (auto* flail : World::FindAll<FlailDamageBox>())
        _marks.emplace_back([middle = flail->Object().Position()](Vec2 place)
                            { return Distance(place, middle) < 1.2f + EDGE; });
}

size_t Marks::Count(Vec2 way) const
{
    auto isMarked = [&](auto* hero)
    { return std::ranges::any_of(_marks, [&](auto& holds) { return holds(hero->Position() + way); }); };
    return size_t(std::ranges::count_if(EntitiesManager::Instance().Heroes(), isMarked));
}

Vec2 Marks::WayOut(Vec2 boss) const
{
    Vec2 team = EntitiesManager::Instance().MainHeroModel()->position, best;
    float least = INFINITY;
    for (float degrees = 0; degrees < 360; degrees += 22.5f)
    {
        Vec2 way = Rotate({1, 0}, degrees);
        float worth = 0.05f * Distance(team + way, boss);
        for (float step : {1, 2, 3, 4})
            worth += float(Count(way * step));
        if (worth < least)
            best = way, least = worth;
    }
    return best;
}
