#pragma once

#include "engine/objects/SceneObject.h"

#include <functional>
#include <map>

// Looks at every frame of a journey, and complains about what a player must never see, whatever the test is about: the
// picture jumps, the team is at its edge, somebody stands in a wall or before a corner, a part of the screen flickers.
class Watch : public Component
{
public:
    std::function<void(Vec2 place, const std::string& fault)> complain;

protected:
    void OnLateUpdate() override;

private:
    struct Stay
    {
        Vec2 place;
        double since;
    };
    struct Changes
    {
        bool isOn;
        int count;
        double since;
    };

    void LookAtEverybody();
    void LookForFlicker(const SceneObject& whole);
    void Mind(bool isWrong, Vec2 place, double seconds, const std::string& fault);  // if it stays so, and there

    std::map<std::string, Stay> _stays;              // by fault
    std::map<const SceneObject*, Changes> _changes;  // of what lies on the picture
    Vec2 _view;
    bool _isSteered = false;
    double _now = 0, _cut = 0;  // seconds; the second one: when the game last showed something else
};
