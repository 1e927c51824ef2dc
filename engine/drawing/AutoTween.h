#pragma once

#include "engine/base/Event.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/ObjectFields.h"

// Changes the place or look of its object each time the object is switched on:
//
//     AutoTween from={scale=(0, 0) alpha=0} to={scale=(1, 1) alpha=1} seconds=0.3 ease=OutBack finished=(box.Open)
class AutoTween : public Component
{
public:
    // Unnamed values stay as they are. Without `from`, a change starts from the object's present value.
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
    std::optional<bool> unscaled;  // if not set: unscaled on the interface, scaled in the world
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
