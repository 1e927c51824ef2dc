#pragma once

#include "engine/objects/SceneObject.h"

// Lets the audio source beside it sound for as long as its object is there: surf, fire, crickets. Silent during
// advertisements, and while the player has sounds switched off.
class Ambience : public Component
{
protected:
    void OnUpdate() override;
    void OnDisabled() override { _isHeard = false; }

private:
    bool _isHeard = false;
};
