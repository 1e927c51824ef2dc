#include "game/entities/Veil.h"

#include "engine/app/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/MarkedGround.h"

namespace
{
constexpr float VEILED = 0.45f, CHANGE = 3;  // opacity, and its change in a second
constexpr float LEAST = 0.2f;                // units that a fighter has to be behind the thing
constexpr float FACE = 0.5f;                 // share of a fighter's height: if that much shows, he is seen
constexpr float SIDE = 0.2f;                 // units of a fighter that may be hidden from the side
constexpr float TALLEST = 12;                // height of the tallest thing, in units

struct Fighter
{
    Vec2 feet;
    float width, height;
};

// The team and its targets: the same list for everything that could hide them in this frame.
const std::vector<Fighter>& Fighters()
{
    static std::vector<Fighter> s_fighters;
    static int64_t s_frame = -1;
    if (std::exchange(s_frame, Time::Frame()) == Time::Frame())
        return s_fighters;
    s_fighters.clear();
    auto& entities = EntitiesManager::Instance();
    for (auto* hero : entities.Heroes())
        s_fighters.push_back({hero->Position(), hero->Model().bound.width, hero->Model().height});
    for (auto& enemy : entities.EnemyModels())
        if (EnemyEntity::IsFighting(*enemy))
            s_fighters.push_back({enemy->position, enemy->bound.width, enemy->height});
    return s_fighters;
}

// Whether a thing there could hide a fighter. Most trees stand elsewhere.
bool IsNearAFighter(Vec2 feet)
{
    return std::ranges::any_of(Fighters(),
                               [&](auto& fighter) { return Box{feet, {}}.Grown(TALLEST).Contains(fighter.feet); });
}

bool HidesAFighter(Vec2 feet, Vec2 size)
{
    return std::ranges::any_of(Fighters(),
                               [&](auto& fighter)
                               {
                                   Vec2 from = fighter.feet - feet;
                                   return std::abs(from.x) < (size.x + fighter.width) / 2 - SIDE && from.y > LEAST &&
                                          from.y + fighter.height * FACE < size.y;
                               });
}

// Where a blow is about to fall has to be seen, too.
bool HidesAMark(Vec2 feet, Vec2 size)
{
    return MarkedGround::Reaches({feet - Vec2{size.x / 2, 0}, size});
}
}

float Veil::Update(Vec2 feet, Vec2 size)
{
    float step = CHANGE * Time::Delta();
    bool isInTheWay = HidesAFighter(feet, size) || HidesAMark(feet, size);
    return _opacity = isInTheWay ? std::max(_opacity - step, VEILED) : std::min(_opacity + step, 1.0f);
}

// A group fades with all its parts, and each of them hides fighters: a mill's sails reach beyond the mill. They count
// as if they stood still, or the mill would come and go with them.
void Veiled::OnUpdate()
{
    if (!EntitiesManager::Existing() || (_veil.IsLifted() && !IsNearAFighter(Object().Position())))
        return;
    auto* renderer = Object().Get<SpriteRenderer>();
    auto* look = Object().Get<IColored>();
    if (!renderer)
        return;
    Box picture = renderer->Bounds();
    for (auto* part : Object().GetAllInChildren<SpriteRenderer>())
        if (const Sprite* sprite = part->sprite.Get())
        {
            Vec2 scale = part->Object().WorldScale() * (0.5f / sprite->pixelsPerUnit), size = sprite->Reach().size;
            Vec2 middle = part->Bounds().Centre(), half{size.x * std::abs(scale.x), size.y * std::abs(scale.y)};
            picture = picture.With(middle - half).With(middle + half);
        }
    Vec2 feet{picture.Centre().x, Object().Position().y};
    Color color = look->GetColor();
    color.a = _veil.Update(feet, {picture.size.x, picture.Max().y - feet.y});
    look->SetColor(color);
}
