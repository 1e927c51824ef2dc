#include "game/entities/Veil.h"

#include "engine/app/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/EntitiesManager.h"

namespace
{
constexpr float VEILED = 0.45f, CHANGE = 3;  // a second
constexpr float LEAST = 0.2f;                // units that somebody has to be behind it
constexpr float FACE = 0.5f;                 // of his height; who shows more than that is seen

bool HidesAHero(Vec2 feet, Vec2 size)
{
    return std::ranges::any_of(EntitiesManager::Instance().Heroes(),
                               [&](auto* hero)
                               {
                                   Vec2 from = hero->Position() - feet;
                                   return std::abs(from.x) < size.x / 2 && from.y > LEAST &&
                                          from.y + hero->Model().height * FACE < size.y;
                               });
}
}

float Veil::Update(Vec2 feet, Vec2 size)
{
    float step = CHANGE * Time::Delta();
    return _opacity = HidesAHero(feet, size) ? std::max(_opacity - step, VEILED) : std::min(_opacity + step, 1.0f);
}

void Veiled::OnUpdate()
{
    auto* renderer = Object().Get<SpriteRenderer>();
    if (!renderer || !EntitiesManager::Existing())
        return;
    Box picture = renderer->Bounds();
    Vec2 feet{picture.Centre().x, Object().Position().y};
    renderer->look.color.a = _veil.Update(feet, {picture.size.x, picture.Max().y - feet.y});
}
