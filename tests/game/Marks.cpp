#include "tests/game/Marks.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/core/PoolManager.h"
#include "game/entities/DamageBox.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/skills/enemy/Indicators.h"

namespace
{
constexpr float REACTION = 0.35f;  // seconds
constexpr float OVERLOOKED = 0.15f;
constexpr float EDGE = 0.5f;  // nobody stands that near
}

bool Attention::Notices(SceneObject& mark)
{
    std::erase_if(_looks, [](auto& look) { return !look.mark; });
    auto look = std::ranges::find(_looks, &mark, [](auto& look) { return look.mark.Get(); });
    if (look == _looks.end())
    {
        bool isOverlooked = Random::Range(0.0f, 1.0f) < OVERLOOKED;
        look = _looks.insert(look, {mark, isOverlooked ? INFINITY : Time::ScaledNow() + REACTION});
    }
    return Time::ScaledNow() >= look->noticed;
}

Marks::Marks(Attention& attention)
{
    for (auto* circle : World::FindAll<CircleIndicator>())
    {
        if (!attention.Notices(circle->Object()))
            continue;
        auto* cone = circle->Object().Find("holder");
        float angle = cone ? cone->Find("outline")->Get<SpriteRenderer>()->look.sector + 20 : 360;
        AddSector(circle->Object().Position(), circle->Object().LocalScale().x / 2, angle, cone ? cone->Rotation() : 0);
    }
    for (auto* box : World::FindAll<BoxIndicator>())
    {
        auto& mark = box->Object();
        bool isCross = mark.Parent();  // its boxes lie around their middle
        if (attention.Notices(isCross ? *mark.Parent() : mark))
            AddBox(mark.Position(), mark.LocalScale(), mark.Rotation(), isCross ? 0.5f : 0);
    }
    for (auto* flail : World::FindAll<FlailDamageBox>())
        if (flail->IsMarked() && attention.Notices(flail->Object()))
            AddSector(flail->Object().Position(), 1.2f);
    AddWhatGoesOn();
}

// Nobody walks back to where fire burns or claws tear.
void Marks::AddWhatGoesOn()
{
    for (auto* effect : World::FindAll<ReturnPoolAfterDuration>())
    {
        auto& object = effect->Object();
        if (object.Name() == "3013_vfx_skill1")
            AddSector(object.Position(), 3);
        else if (object.Name() == "3010_projectile_skill2" || object.Name() == "3011_projectile_skill2")
            AddBox(object.Position(), {2, 6}, object.Rotation());
    }
}

void Marks::AddSector(Vec2 middle, float radius, float angle, float degrees)
{
    _marks.emplace_back(
        [=, ahead = Rotate({0, 1}, degrees)](Vec2 place)
        {
            Vec2 way = place - middle;
            return way.Length() < radius + EDGE && Dot(way.Normalized(), ahead) >= std::cos(ToRadians(angle / 2));
        });
}

void Marks::AddBox(Vec2 from, Vec2 size, float degrees, float behind)
{
    _marks.emplace_back(
        [=, ahead = Rotate({0, 1}, degrees)](Vec2 place)
        {
            Vec2 way = place - from + ahead * (size.y * behind);
            float along = Dot(way, ahead), beside = std::abs(Dot(way, Rotate(ahead, 90)));
            return along > -EDGE && along < size.y + EDGE && beside < size.x / 2 + EDGE;
        });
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
