#pragma once

#include "engine/objects/SceneObject.h"
#include "engine/sound/Sound.h"

// Says which music plays around its object. Of several places the smallest that holds the listener counts; one without
// a radius is the whole scene. So a scene has its piece, the village its own, and a boss brings danger wherever it
// stands.
class MusicPlace : public Component
{
public:
    std::string music;
    float radius = 0;         // world units
    bool beginsAnew = false;  // as a fight does; other music goes on where it was left

    static const MusicPlace* Around(Vec2 listener);

    void Describe(Fields& f) override
    {
        Component::Describe(f);
        f.AddAll(NAMED(music, radius, beginsAnew));
        Sound::CheckName(music, f);
    }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
