#pragma once

#include "engine/base/Event.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/ObjectFields.h"

// A change of its object's place or look that starts by itself each time the object is switched on:
//
//     AutoTween from={scale=(0, 0) alpha=0} to={scale=(1, 1) alpha=1} seconds=0.3 ease=OutBack finished=(box.Open)
class AutoTween : public Component
{
public:
    // Values that are not named stay as they are. Without a beginning, a change starts from what it finds.
    struct Look
    {
        std::optional<Vec2> at, scale;  // in the parent's space
        std::optional<float> turn, alpha;
        std::optional<Color> color;
        FIELDS(at, scale, turn, alpha, color)
    };
    Look from, to;
    float seconds = 1, delay = 0;
    Ease ease = Ease::OutQuad;
    Curve curve;        // instead of the ease
    int32_t loops = 1;  // -1: for ever
    bool yoyo = false;
    std::optional<bool> unscaled;  // unless said, as the object's surroundings have it
    Event<> finished;

    void Play();
    void Stop();

    void Describe(Fields& f) override;

protected:
    void OnEnabled() override { Play(); }
    void OnDestroyed() override { Stop(); }

private:
    std::vector<Tween> _running;
};
