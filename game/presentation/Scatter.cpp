#include "game/presentation/Scatter.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "engine/drawing/FogLayer.h"
#include "engine/drawing/Ground.h"
#include "engine/drawing/GroundTiles.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/WorldLabel.h"
#include "engine/physics/Physics2D.h"

#include <random>

namespace
{
constexpr float ELBOW = 0.6f;  // units that a copy keeps away from other things, unless its `room` is smaller
constexpr float NAME_MARGIN = 0.2f;
constexpr float LEAST_SPACING = 0.1f;
constexpr float DRIFT = 4;       // about so many spacings lie between groups of different kinds
constexpr double BUDGET = 0.12;  // share of a frame's time that scattering may take

// All scatters share the frame's time: a region that comes into view brings a dozen small ones at once. On a slow
// computer frames last longer, and so may they, or the player would see plants appear.
bool IsTimeUp()
{
    static int64_t frame = 0;
    static double began = 0;
    if (std::exchange(frame, Time::Frame()) != Time::Frame())
        began = Time::RealNow();
    return Time::RealNow() - began > Time::UnscaledDelta() * BUDGET;
}

// Places in the fog are filled as well: nothing may be missing when the fog has lifted.
bool IsOfFog(const Collider2D* wall)
{
    return wall->Object().GetInParents<FogLayer>();
}

// A random number from 0 to 1 that changes slowly from place to place.
float Drift(Vec2 at, uint32_t seed)
{
    auto corner = [seed](float x, float y) { return Random::ShareAt(int(x), int(y), seed); };
    Vec2 low{std::floor(at.x), std::floor(at.y)}, t = at - low;
    t = t * t * (Vec2{3, 3} - t * 2);
    return Lerp(Lerp(corner(low.x, low.y), corner(low.x + 1, low.y), t.x),
                Lerp(corner(low.x, low.y + 1), corner(low.x + 1, low.y + 1), t.x), t.y);
}
}

void Scatter::Describe(Fields& f)
{
    Component::Describe(f);
    f.AddAll(NAMED(size, kinds, spacing, room, headroom, edge, share, ground, seed));
    if (!f.IsReading() || !f.Scope())
        return;
    for (char sign : ground)
        if (!GroundTiles::IsGround(sign))
            f.Scope()->Report(fmt::format("ground: no ground has the sign {}", sign));
    if (spacing <= 0)
        f.Scope()->Report("spacing must be above 0");
    spacing = std::max(spacing, LEAST_SPACING);
}

// Waits for its turn and for time, and until it is active: otherwise the objects that already stand there would not be
// found.
Task<AsyncLock::Turn> Scatter::MyTurn()
{
    while (true)
    {
        if (!IsActiveAndEnabled())
            co_await Until([this] { return IsActiveAndEnabled(); }, Life());
        auto turn = co_await s_turns.Enter(Life());
        while (IsTimeUp())
            co_await NextFrame(Life());
        if (IsActiveAndEnabled())
            co_return turn;
    }
}

Task<> Scatter::Dress()
{
    auto turn = co_await MyTurn();
    Ref<Ground> land;
    for (SceneObject* above = &Object(); above && !land; above = above->Parent())
        land = above->GetInChildren<Ground>();
    if (!land)
        land = World::Find<Ground>();
    Box around = Object().World().Around({{}, size}).Grown(spacing);
    std::vector<Vec2> feet;
    for (auto* other : World::FindAll<SpriteRenderer>())
        if (other->layer == WorldLayer::Standing && around.Contains(other->Object().Position()))
            feet.push_back(other->Object().Position());
    std::vector<Box> names;  // the names of houses, which must stay readable
    for (auto* name : World::FindAll<WorldLabel>(true))
        if (name->layer == WorldLayer::Marks && around.Contains(name->Object().Position()))
            names.push_back(name->Bounds().Grown(NAME_MARGIN));
    uint32_t walls = 1u << Physics2D::FindLayer("Walls").value_or(0);
    auto isOnGround = [&](Vec2 at) { return !land || ground.find(land->SignAt(at)) != std::string::npos; };
    auto isAtEdge = [&](Vec2 at)
    {
        return std::ranges::any_of(std::array{Vec2{edge, 0}, Vec2{-edge, 0}, Vec2{0, edge}, Vec2{0, -edge}},
                                   [&](Vec2 way) { return !isOnGround(at + way); });
    };
    auto isFree = [&](Vec2 at)
    {
        float high = std::max(room, headroom), wide = headroom / 3;
        for (Vec2 side : {Vec2{}, Vec2{room, 0}, Vec2{-room, 0}, Vec2{0, -room}, Vec2{0, high}, Vec2{wide, high},
                          Vec2{-wide, high}})
            if (!isOnGround(at + side))
                return false;
        if (edge > 0 && !isAtEdge(at))
            return false;
        float apart = std::min(room, ELBOW);
        return std::ranges::none_of(feet, [&](Vec2 other) { return Distance(other, at) < apart; }) &&
               std::ranges::none_of(names, [&](const Box& name) { return name.Contains(at); }) &&
               std::ranges::all_of(Physics2D::OverlapCircle(at, room, walls), IsOfFog);
    };

    std::minstd_rand dice{uint32_t(seed)};
    auto draw = [&](float least, float most) { return Lerp(least, most, float(dice() % 10000) / 10000); };
    // Rows shifted by half, each place moved a little: even, but no grid.
    bool isShifted = false;
    for (float y = size.y; y >= 0; y -= spacing * 0.85f, isShifted = !isShifted)
    {
        while (IsTimeUp())
        {
            co_await NextFrame(Life());
            if (!IsActiveAndEnabled())
            {
                turn.Leave();
                turn = co_await MyTurn();
            }
        }
        for (float x = isShifted ? spacing / 2 : 0; x <= size.x; x += spacing)
        {
            Vec2 place = Vec2{x, y} + Vec2{draw(-0.3f, 0.3f), draw(-0.3f, 0.3f)} * spacing;
            float luck = draw(0, 1), whim = draw(0, 0.3f);
            Vec2 drift = place / (spacing * DRIFT);
            bool isTaken = share >= 1 || luck < share * 2 * Drift(drift, uint32_t(seed));
            if (!isTaken || kinds.empty() || !isFree(Object().ToWorld(place)))
                continue;
            float turn = Drift(drift, uint32_t(seed) + 1) * 3 + whim;
            size_t kind = size_t((turn - std::floor(turn)) * float(kinds.size()));
            try
            {
                Templates::Instantiate(kinds[kind % kinds.size()], &Object()).SetLocalPosition(place);
            }
            catch (const UnknownAsset& error)
            {
                Log::Error("{}: {}", Object().Name(), error.what());
                co_return;
            }
        }
    }
}
