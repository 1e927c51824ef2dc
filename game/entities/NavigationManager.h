#pragma once

#include "engine/physics/Physics2D.h"
#include "game/core/Singleton.h"
#include "game/entities/CustomNavigationMap.h"

// Where one can walk around the team: on the land, and not through what stands on the layer Walls. The map goes
// with the leader, and notices by itself when walls come or go.
class NavigationManager : public SceneSingleton<NavigationManager>
{
public:
    static bool IsWalkable(Vec2 point)
    {
        return IsInNavigationBound(point) && Instance()._navigationMap.PointIsValid(point);
    }
    // Whether somebody can be thrown or leap there, however far that is in a frame.
    static bool IsFree(Vec2 from, Vec2 to) { return IsWalkable(to) && (CheckLOS(from, to) || !IsWalkable(from)); }
    static std::vector<Vec2> FindPath(Vec2 from, Vec2 to, float longest = INFINITY)
    {
        return Instance()._navigationMap.FindPath(from, to, longest);
    }
    static std::optional<Vec2> GetCloserEdgePoint(Vec2 point)  // the nearest where one can stand; none within 2 units
    {
        return Instance()._navigationMap.GetCloserEdgePoint(point);
    }
    static bool CheckLOS(Vec2 from, Vec2 to) { return Instance()._navigationMap.CheckLOS(from, to); }
    // That far from the anchor, or nearer when something lies between: nobody is to get behind a wall by it.
    static Vec2 WithinSightOf(Vec2 anchor, Vec2 offset);
    // Ten around a point and on its side of all walls. The leader is not always on the same one.
    static std::vector<Vec2> PlacesAround(Vec2 point);
    static bool IsInNavigationBound(Vec2 point);  // the map reaches that far

    void HandleHeroesSpawned() { CheckToGenerateNavigationMap(); }
    void HandleHeroDied() { CheckToGenerateNavigationMap(); }
    void CheckToGenerateNavigationMap();  // when the leader is elsewhere
    void GoTo(Vec2 place);                // before the team comes there

    // At once, instead of when it notices a change by itself.
    void GenerateNavigationMap();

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
