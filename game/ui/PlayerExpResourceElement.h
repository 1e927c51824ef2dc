#pragma once

#include "engine/interface/Tweens.h"
#include "game/ui/ResourceElement.h"

// How far the player is to the next level. The level follows the experience here and nowhere else: each play scene
// shows this bar.
class PlayerExpResourceElement : public ResourceElement
{
public:
    FIELDS_OF(ResourceElement, _isClone, _firstDurationSlider, _durationSlider, _firstFilledImage, _filledImage)

protected:
    void OnCreated() override;
    void OnStarted() override;
    void SetLongToValueText(int64_t value, bool isDelay, bool isColor) override;

private:
    bool _isClone = false;  // stands in a window, which opens when all data is there
    float _firstDurationSlider = 0.3f, _durationSlider = 0.6f;
    Ref<Image> _firstFilledImage, _filledImage;  // the first one runs ahead
    Tween _firstSliderTween, _sliderTween;
    bool _showsValue = false;  // there is something to move from
};
