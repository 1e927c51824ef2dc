#pragma once

#include "engine/drawing/Tween.h"
#include "engine/objects/ObjectFields.h"

// A ring on the ground around a team that has stopped. It shrinks once, grows again and disappears.
class HeroesGroupIndicator : public Component
{
public:
    void Show(float heroesGroupExploitRadius, Vec2 position);
    void Hide();
    void SetVisibility(bool isVisible) { _visualTransform->SetActive(isVisible); }

    FIELDS_OF(Component, _visualTransform, _visualAnimationScaleMinusValue, _visualAnimationScaleSpeedValue,
              _visualSpriteSizeRate)

protected:
    void OnStarted() override { Hide(); }

private:
    Ref<Transform> _visualTransform;
    float _visualAnimationScaleMinusValue = 0.2f;
    float _visualAnimationScaleSpeedValue = 2;  // pulses a second
    float _visualSpriteSizeRate = 1;            // width in units at scale 1
    Tween _pulse;
};
