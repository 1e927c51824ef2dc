#pragma once

#include "engine/objects/SceneObject.h"
#include "engine/sound/Sound.h"

// Says which music plays around its object. Where several places overlap at the listener, the smallest one counts. A
// place without a radius fills the whole scene. So a scene has its own music, the village another, and a boss brings
// threatening music along.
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
