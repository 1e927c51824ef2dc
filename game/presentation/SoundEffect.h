#pragma once

#include "engine/drawing/Tween.h"
#include "game/presentation/AudioContainer.h"

class SoundEffectController;

ENUM(RepeatType, Once = 0, Continuously, Loop, RepeatAfterPlayed)

// One sound of the game under its key: its clips, and how it repeats. Content sets the fields of the container here,
// too.
class SoundEffect : public Component
{
public:
    RepeatType repeatType = RepeatType::Once;
    float minRepeatTime = 2, maxRepeatTime = 5;  // seconds between repeats, shaped by the curve
    Curve repeatWeight{{{0, 0, 0, 0}, {1, 1, 0, 0}}};
    int32_t maxInstances = 3;  // playing at once; a repeat above this is left out
    float moment = 0.05f;      // seconds in which a second play adds nothing and is dropped
    SoundEffectContainer soundEffectContainer;

    void Init(SoundEffectController& controller);

    // Null when nothing sounds yet: a continuous effect begins with a pause. It takes no further plays until Stop.
    AudioResultRef Play(SoundPlace place = {});

    // True so soon after the last play that another one would only be louder, as when a handful of coins lands.
    bool HasJustBegun() const;

    void Stop() { _repeat.reset(); }  // ends the repeats; clips that already play go on to their end
    void Pause() { soundEffectContainer.Mute(); }
    void Continue() { soundEffectContainer.Unmute(); }

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;

private:
    struct Repeat
    {
        SoundPlace place;
        double nextAt;  // game time
    };

    AudioResultRef PlayOnce(const SoundPlace& place);
    double NextRepeat() const;

    Ref<SoundEffectController> Controller;
    std::optional<Repeat> _repeat;
    double _startedAt = -1;  // in real time
};
