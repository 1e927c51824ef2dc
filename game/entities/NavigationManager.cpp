/*
 * Keeps a map of walkable ground in a square around a centre that follows the leader. The map is
 * rebuilt at once when the centre moves by 5 units or more, and otherwise when a check every
 * quarter second finds other walls there. The static methods ask this one map, so their answers
 * hold only for its present centre.
 */
#include "game/entities/NavigationManager.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/drawing/GroundTiles.h"
#include "game/core/TransformUtility.h"
#include "game/entities/CustomNavigationObstacle.h"
#include "game/entities/EntitiesManager.h"

namespace
{
constexpr float REACH = 24;            // units around the team that the map covers
constexpr float REBUILD_DISTANCE = 5;  // the team's way after which the map is made anew
constexpr double CHECK_DELAY = 0.25;   // seconds between two looks for walls that came or went

// False for trees inside woods, where nobody gets to them. A long wall may touch the land anywhere.
bool CanBeReached(const Ground& ground, const Box& wall)
{
    // Grown, the box has a size even for a thin wall, so columns and rows are at least 1 and can
    // be divided by.
    Box around = wall.Grown(1);
    float columns = std::ceil(around.size.x / GroundTiles::CELL), rows = std::ceil(around.size.y / GroundTiles::CELL);
    for (float row = 0; row <= rows; row++)
        for (float column = 0; column <= columns; column++)
            if (CustomNavigationObstacle::IsLand(ground, around.min + around.size * Vec2{column / columns, row / rows}))
                return true;
    return false;
}
}

bool NavigationManager::IsInNavigationBound(Vec2 point)
{
    Vec2 away = point - Instance()._centre;
    // The bound is a square: a point 20 units away on both axes is inside, though 28 units off.
    return std::max(std::abs(away.x), std::abs(away.y)) < REACH;
}

Vec2 NavigationManager::WithinSightOf(Vec2 anchor, Vec2 offset)
{
    constexpr float LEAST = 0.5f;
    while (offset.Length() > LEAST && !CheckLOS(anchor, anchor + offset))
        offset *= 0.75f;
    // May still be out of sight: a blocked offset of length 1 shrinks to 0.75, 0.56 and 0.42, and
    // the last isn't checked. PlacesAround therefore checks again.
    return anchor + offset;
}

std::vector<Vec2> NavigationManager::PlacesAround(Vec2 point)
{
    // Moves the shared map to the point; the next OnUpdate takes it back if the leader is 5 units
    // or more away.
    Instance().GoTo(point);
    point = GetCloserEdgePoint(point).value_or(point);
    auto places = TransformUtility::GetPositionsAroundPoint(point, 10, 1);
    for (Vec2& place : places)
        place = WithinSightOf(point, place - point);
    std::erase_if(places, [point](Vec2 place) { return !CheckLOS(point, place); });  // a wall is too near there
    if (places.empty())
        return {point};
    std::ranges::rotate(places, places.begin() + Random::Range(0, int32_t(places.size())));
    return places;
}

void NavigationManager::OnUpdate()
{
    if (auto* leader = EntitiesManager::Instance().MainHeroTransform())
        GoTo(leader->Position());
    if (Time::UnscaledNow() < _nextCheck)
        return;
    _nextCheck = Time::UnscaledNow() + CHECK_DELAY;
    if (WallsAround() != _walls)
        GenerateNavigationMap();
}

void NavigationManager::GoTo(Vec2 place)
{
    if (Distance(place, _centre) < REBUILD_DISTANCE)
        return;
    _centre = place;
    GenerateNavigationMap();
}

Physics2D::Colliders NavigationManager::WallsAround() const
{
    static const uint32_t mask = 1u << Physics2D::FindLayer("Walls").value_or(0);
    return Physics2D::OverlapBox(_centre, Vec2{REACH, REACH} * 2, 0, mask);
}

void NavigationManager::GenerateNavigationMap()
{
    std::vector<CustomNavigationMap::Polygon> outlines;
    Box around = Box{_centre, {}}.Grown(REACH);
    auto* ground = World::Find<Ground>();
    if (ground)
        CustomNavigationObstacle::AddLandsEnd(outlines, *ground, around);
    // Keeps also the walls that are left out below, as OnUpdate compares with the full list and
    // would otherwise rebuild at each check.
    _walls = WallsAround();
    for (auto* wall : _walls)
        if (!ground || CanBeReached(*ground, wall->Bounds()))
            CustomNavigationObstacle::AddOutlines(outlines, *wall);
    _navigationMap.SetOutlines(std::move(outlines), !ground);
}
