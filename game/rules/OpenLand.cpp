/*
 * Finds out which ground a walker can reach, by flooding a grid laid over the land. The
 * constructor takes the land's edge and size from the scene, AddWalls adds what blocks the way,
 * WalkFrom marks the cells, and IsReached reads the marks. The order matters: outlines added after
 * WalkFrom no longer change the result.
 */
#include "game/rules/OpenLand.h"

#include "game/entities/CustomNavigationObstacle.h"
#include "game/gameplay/gates/MapFog.h"

OpenLand::OpenLand(const std::vector<ContentLine>& scene)
{
    for (auto& line : scene)
        for (auto& part : line.children)
            if (part.word == "Ground")
            {
                auto& ground = SceneObject::Create(line.Value()).Add<Ground>();
                Vec2 at;
                Fields place = Fields::Reader(line.fields, Fields::For::Content);
                place.Add("at", at);
                ground.Object().SetPosition(at);
                Fields fields = Fields::Reader(part.fields, Fields::For::Content);
                ground.Describe(fields);
                _bounds = ground.Bounds();
                CustomNavigationObstacle::AddLandsEnd(_outlines, ground, _bounds);
                ground.Object().Destroy();
            }
    _columns = int(_bounds.size.x / STEP) + 1;
    _rows = int(_bounds.size.y / STEP) + 1;
    _isReached.resize(size_t(_columns * _rows));
}

std::vector<Collider2D*> OpenLand::WallsOf(const SceneObject& area)
{
    auto isOff = [&](const SceneObject* object)
    {
        // The climb ends before it asks the area itself, so walls count even while the whole area
        // is inactive, but not below an inactive parent inside it.
        while (object != &area && object->IsActive())
            object = object->Parent();
        return object != &area;
    };
    auto walls = area.GetAllInChildren<Collider2D>(true);
    std::erase_if(walls,
                  [&](Collider2D* wall)
                  {
                      auto& object = wall->Object();
                      return object.Layer() != Physics2D::FindLayer("Walls") || isOff(&object) ||
                             object.GetInParents<MapFog>(true);
                  });
    return walls;
}

void OpenLand::AddWalls(const SceneObject& area)
{
    for (auto* wall : WallsOf(area))
        CustomNavigationObstacle::AddOutlines(_outlines, *wall);
}

size_t OpenLand::CellAt(Vec2 place) const
{
    Vec2 at = (place - _bounds.min) / STEP;
    // Clamping puts a place beyond the bounds into the nearest edge cell. With min (0, 0), a place
    // (1.2, 0.6) falls into column 2 of row 1.
    return size_t(std::clamp(int(at.y), 0, _rows - 1) * _columns + std::clamp(int(at.x), 0, _columns - 1));
}

void OpenLand::WalkFrom(Vec2 start)
{
    CustomNavigationMap map;
    map.SetOutlines(_outlines, false);
    for (std::vector<Vec2> ahead{start}; !ahead.empty();)
    {
        Vec2 here = ahead.back();
        ahead.pop_back();
        // Marked cells end the flood: without this test, neighbours would push each other for
        // ever.
        if (_isReached[CellAt(here)] || !map.PointIsValid(here))
            continue;
        _isReached[CellAt(here)] = true;
        for (Vec2 way : {Vec2{STEP, 0}, Vec2{-STEP, 0}, Vec2{0, STEP}, Vec2{0, -STEP}})
            if (map.CheckLOS(here, here + way))
                ahead.push_back(here + way);
    }
}

bool OpenLand::IsReached(Vec2 place, float within) const
{
    // A within of 1 tries 5 by 5 points, from -1 to 1 in steps of 0.5.
    for (float y = -within; y <= within; y += STEP)
        for (float x = -within; x <= within; x += STEP)
            if (_isReached[CellAt(place + Vec2{x, y})])
                return true;
    return false;
}
