#pragma once

#include "engine/physics/Physics2D.h"
#include "game/core/Singleton.h"
#include "game/entities/CustomNavigationMap.h"

// Where one can walk around the team: on land, and not through what is on the layer Walls. The map follows the leader,
// and notices by itself when walls come or go.
class NavigationManager : public SceneSingleton<NavigationManager>
{
public:
    static bool IsWalkable(Vec2 point)
    {
        return IsInNavigationBound(point) && Instance()._navigationMap.PointIsValid(point);
    }
    // Whether a character can be thrown or leap there, however far that is in a frame.
    static bool IsFree(Vec2 from, Vec2 to) { return IsWalkable(to) && (CheckLOS(from, to) || !IsWalkable(from)); }
    static std::vector<Vec2> FindPath(Vec2 from, Vec2 to, float longest = INFINITY)
    {
        return Instance()._navigationMap.FindPath(from, to, longest);
    }
    // The nearest place where one can stand; none when that is more than 2 units away.
    static std::optional<Vec2> GetCloserEdgePoint(Vec2 point)
    {
        return Instance()._navigationMap.GetCloserEdgePoint(point);
    }
    static bool CheckLOS(Vec2 from, Vec2 to) { return Instance()._navigationMap.CheckLOS(from, to); }
    // `offset` from the anchor, or nearer if something lies between: nobody may get behind a wall by it.
    static Vec2 WithinSightOf(Vec2 anchor, Vec2 offset);
    // Up to ten places around a point, on its side of all walls.
    static std::vector<Vec2> PlacesAround(Vec2 point);
    static bool IsInNavigationBound(Vec2 point);  // the map reaches that far

    void GoTo(Vec2 place);         // makes the map for a place before the team comes there
    void GenerateNavigationMap();  // makes it now, instead of at the next check for changes

protected:
    void OnStarted() override { GenerateNavigationMap(); }
    void OnUpdate() override;

private:
    Physics2D::Colliders WallsAround() const;

    CustomNavigationMap _navigationMap;
    Vec2 _centre;
    std::vector<Collider2D*> _walls;  // only to be compared
    double _nextCheck = 0;
};
