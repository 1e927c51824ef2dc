#pragma once

#include "game/core/TransformUtility.h"

class HeroModel;

// A convex piece of ground: its corners, in order around it.
struct NoTrespassPolygonArea
{
    std::vector<Vec2> pathPoints;

    bool IsPositionInArea(Vec2 position) const;  // its border belongs to it
};

// A camp where the team rests. It notices when the leader comes and goes; enemies keep out of it. The village's is one
// as soon as the statue shines, a portal's once that is built: its own switch says so. Then its border can be seen: the
// templates of `edge` stand along it, one after the other.
//
//     use rest_station 2_2_1 at=(20, 18)
class MapRestStation : public Component
{
public:
    const std::string& RestStationId() const { return Object().Name(); }
    bool Holds(Vec2 place) const;
    std::vector<Vec2> RandomHeroMoveToPositions() const
    {
        return TransformUtility::ToWorld(Object(), _randomHeroMoveToPositions);
    }

    FIELDS_OF(Component, _noTrespassArea, _randomHeroMoveToPositions, _isBaseRestStation, _fire, _edge)

protected:
    void OnStarted() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    bool IsOpen() const;
    void Look();
    bool IsTeamIn(const HeroModel& leader) const;

    // Seen from its object, which is the camp's middle.
    std::vector<Vec2> _noTrespassArea;
    std::vector<Vec2> _randomHeroMoveToPositions;  // where resting heroes stroll
    bool _isBaseRestStation = false;               // the village's
    Ref<SceneObject> _fire;                        // burns once one can rest there; may be absent
    std::vector<std::string> _edge{"camp_light", "camp_stone_1", "camp_stone_2", "camp_stone_1"};
    Ref<SceneObject> _border;  // that stands there
    bool _isHeroIn = false;    // the leader is here
    bool _isLedAway = false;   // the player has just led the team out, and the leader is still close
};
