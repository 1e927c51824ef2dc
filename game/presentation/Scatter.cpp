#include "game/presentation/Scatter.h"

#include "engine/base/Log.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Ground.h"
#include "engine/physics/Physics2D.h"

#include <random>

void Scatter::OnStarted()
{
    const Ground* land = nullptr;
    for (SceneObject* above = &Object(); above && !land; above = above->Parent())
        land = above->GetInChildren<Ground>();
    auto isFree = [&](Vec2 at)
    {
        for (Vec2 side : {Vec2{}, Vec2{room, 0}, Vec2{-room, 0}, Vec2{0, room}, Vec2{0, -room}})
            if (land && ground.find(land->SignAt(at + side)) == std::string::npos)
                return false;
        return Physics2D::OverlapCircle(at, room).empty();
    };

    std::minstd_rand dice{uint32_t(seed)};
    auto draw = [&](float least, float most) { return Lerp(least, most, float(dice() % 10000) / 10000); };
    // Rows shifted by half, each place moved a little: even, but no grid.
    bool isShifted = false;
    for (float y = size.y; y >= 0; y -= spacing * 0.85f, isShifted = !isShifted)
        for (float x = isShifted ? spacing / 2 : 0; x <= size.x; x += spacing)
        {
            Vec2 place = Vec2{x, y} + Vec2{draw(-0.3f, 0.3f), draw(-0.3f, 0.3f)} * spacing;
            float luck = draw(0, 1);
            size_t kind = dice();
            if (luck >= share || kinds.empty() || !isFree(Object().ToWorld(place)))
                continue;
            try
            {
                Templates::Instantiate(kinds[kind % kinds.size()], &Object()).SetLocalPosition(place);
            }
            catch (const UnknownAsset& error)
            {
                Log::Error("{}: {}", Object().Name(), error.what());
                return;
            }
        }
}
