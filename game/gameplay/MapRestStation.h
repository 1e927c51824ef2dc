#pragma once

#include "engine/content/TemplateKey.h"
#include "game/core/TransformUtility.h"

class HeroModel;

// A convex piece of ground: its corners, in order around it.
struct NoTrespassPolygonArea
{
    std::vector<Vec2> pathPoints;

    // At least `depth` units from the border, which belongs to the area; below 0: or at most so far outside.
    bool IsPositionInArea(Vec2 position, float depth = 0) const;
};

// A camp where the team rests. The camp notices when the leader comes and goes, and enemies keep out of it. All camps
// open when the village's statue shines. The border of an open camp can be seen: the templates of `edge` stand along
// it, one after the other.
//
//     use rest_station 2_2_1 at=(20, 18)
class MapRestStation : public Component
{
public:
    const std::string& RestStationId() const { return Object().Name(); }
    bool Holds(Vec2 place, float depth = 0) const;
    bool IsBesideHurtBoss() const;  // then nobody begins a rest, because it would heal the boss, too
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

    // Places relative to the camp's middle
    std::vector<Vec2> _noTrespassArea;
    std::vector<Vec2> _randomHeroMoveToPositions;  // where resting heroes stroll
    bool _isBaseRestStation = false;               // whether this is the village's camp
    Ref<SceneObject> _fire;                        // burns when the team can rest here; may be absent
    std::vector<TemplateKey> _edge{"camp_light", "camp_stone_1", "camp_stone_2", "camp_stone_1"};
    Ref<SceneObject> _border;  // holds the things along the border
    bool _isHeroIn = false;    // whether the leader is in the camp
    bool _isLedAway = false;   // whether the player has just led the team out, while the leader is still close
};
