#include "game/entities/Veil.h"

#include "engine/app/Time.h"
#include "engine/drawing/AutoTween.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/MarkedGround.h"

namespace
{
constexpr float VEILED = 0.45f, CHANGE = 3;  // opacity, and its change in a second
constexpr double STAY = 0.3;                 // seconds: the next of a team that walks past is close behind
constexpr float FACE = 0.5f;                 // share of a fighter's height, from the top: there he is recognised
constexpr float HIDDEN = 0.2f;               // square units of it that a thing may hide
constexpr float HIDDEN_GROUND = 0.4f;        // square units of a mark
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

// What turns, such as a mill's sails, covers each place for a part of the time. It counts evenly, or the mill would
// come and go with its sails.
float Cover(const SpriteRenderer& part, Vec2 point)
{
    auto* tween = part.Object().Get<AutoTween>();
    if (!tween || !tween->to.turn)
        return part.Covers(point);
    constexpr int TURNS = 24;
    Vec2 hub = part.Object().Position();
    int covered = 0;
    for (int i = 0; i < TURNS; i++)
        covered += part.Covers(hub + Rotate(point - hub, 360.0f / TURNS * float(i)));
    return float(covered) / TURNS;
}

bool HidesAFighter(Vec2 foot, Box picture, const std::function<float(Vec2)>& cover)
{
    constexpr int LOOKS = 4;  // across the face, and down
    return std::ranges::any_of(
        Fighters(),
        [&](auto& fighter)
        {
            Vec2 size{fighter.width, fighter.height * FACE}, step = size / LOOKS;
            Box face{fighter.feet + Vec2{-size.x / 2, fighter.height - size.y}, size};
            if (fighter.feet.y <= foot.y || !picture.Overlaps(face))
                return false;
            float hidden = 0;
            for (int i = 0; i < LOOKS * LOOKS; i++)
                hidden +=
                    step.x * step.y * cover(face.min + step * Vec2{float(i % LOOKS) + 0.5f, float(i / LOOKS) + 0.5f});
            return hidden > HIDDEN;
        });
}
}

float Veil::Update(Vec2 foot, std::span<SpriteRenderer* const> parts)
{
    Box picture{foot, {}};
    for (auto* part : parts)
        picture = picture.With(part->Bounds().min).With(part->Bounds().Max());
    auto cover = [&](Vec2 point)
    {
        float most = 0;
        for (auto* part : parts)
            most = std::max(most, Cover(*part, point));
        return most;
    };
    // Where a blow is about to fall has to be seen, too.
    Box ground{{picture.min.x, foot.y}, {picture.size.x, picture.Max().y - foot.y}};
    bool isInTheWay = HidesAFighter(foot, picture, cover) || MarkedGround::AreaIn(ground, cover) > HIDDEN_GROUND;
    if (isInTheWay)
        _veiledUntil = Time::ScaledNow() + STAY;
    bool isVeiled = Time::ScaledNow() < _veiledUntil;
    float step = CHANGE * Time::Delta();
    return _opacity = isVeiled ? std::max(_opacity - step, VEILED) : std::min(_opacity + step, 1.0f);
}

// A group fades with all its parts.
void Veiled::OnUpdate()
{
    if (!EntitiesManager::Existing() || (_veil.IsLifted() && !IsNearAFighter(Object().Position())))
        return;
    auto* look = Object().Get<IColored>();
    if (!look)
        return;
    Color color = look->GetColor();
    color.a = _veil.Update(Object().Position(), Object().GetAllInChildren<SpriteRenderer>());
    look->SetColor(color);
}
