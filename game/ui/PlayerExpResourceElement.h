#pragma once

#include "engine/interface/Tweens.h"
#include "game/ui/ResourceElement.h"

// Shows how far the player is on the way to the next level. Only this bar brings the player's level in line with the
// experience: a level that was reached in a trial, which has no such bar, comes with the valley.
class PlayerExpResourceElement : public ResourceElement
{
public:
    FIELDS_OF(ResourceElement, _isClone, _firstDurationSlider, _durationSlider, _firstFilledImage, _filledImage)

protected:
    void OnCreated() override;
    void OnStarted() override;
    void SetLongToValueText(int64_t value, bool isDelay, bool isColor) override;

private:
    Task<> FillWhenSeen(float ratio, CancelToken token);  // not behind the cover of a scene that begins

    bool _isClone = false;  // stands in a window, where all data is loaded from the start
    float _firstDurationSlider = 0.3f, _durationSlider = 0.6f;
    Ref<Image> _firstFilledImage, _filledImage;  // the first one runs ahead of the other
    Tween _firstSliderTween, _sliderTween;
    CancelSource _filling;
};
