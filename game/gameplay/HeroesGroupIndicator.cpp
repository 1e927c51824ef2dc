/*
 * Runs the ring on a single tween, which is killed before a new pulse starts, so that an old one
 * can't rescale or hide the new ring.
 */
#include "game/gameplay/HeroesGroupIndicator.h"

void HeroesGroupIndicator::Show(float radius, Vec2 position)
{
    // With the default fields, radius 3 gives scale 6 and smallest 5.8.
    float scale = 2 * radius / _visualSpriteSizeRate, smallest = scale - _visualAnimationScaleMinusValue;
    _pulse.Kill();
    _visualTransform->SetPosition(position);
    _visualTransform->SetLocalScale({scale, scale});
    SetVisibility(true);
    _pulse = Tweens::Scale(*_visualTransform, {smallest, smallest}, 0.5f / _visualAnimationScaleSpeedValue)
                 .SetLoops(2, true)
                 .OnComplete([this] { Hide(); });
}

void HeroesGroupIndicator::Hide()
{
    _pulse.Kill();
    SetVisibility(false);
}
