#pragma once

#include "engine/drawing/Tween.h"
#include "game/presentation/AudioContainer.h"

class SoundEffectController;

ENUM(RepeatType, Once = 0, Continuously, Loop, RepeatAfterPlayed)

// One sound of the game under its key: which clips it has and how a play repeats. Content sets its container's fields
// here.
class SoundEffect : public Component
{
public:
    RepeatType repeatType = RepeatType::Once;
    float minRepeatTime = 2, maxRepeatTime = 5;  // seconds between repeats, shaped by the curve
    Curve repeatWeight{{{0, 0, 0, 0}, {1, 1, 0, 0}}};
    int32_t maxInstances = 3;  // that repeats may have playing at once
    float moment = 0.05f;      // seconds; who plays it again within them adds nothing
    SoundEffectContainer soundEffectContainer;

    void Init(SoundEffectController& controller);

    // None when nothing sounds yet: a continuous one begins with a wait, and answers no further plays until it is
    // stopped.
    AudioResultRef Play(SoundPlace place = {});

    // So recently that another one would only add to its loudness, as when a handful of coins lands.
    bool HasJustBegun() const;

    void Stop() { _repeat.reset(); }  // what sounds already plays out
    void Mute() { soundEffectContainer.Mute(); }
    void Unmute() { soundEffectContainer.Unmute(); }
    void Pause() { Mute(); }
    void Continue() { Unmute(); }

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
