#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Image.h"

// Tweens for the interface, beside those of Tween.h.
namespace Tweens
{
Tween Place(RectTransform& rect, Vec2 to, float seconds);  // `to` counts from the anchor
Tween Size(RectTransform& rect, Vec2 to, float seconds);
Tween Fill(Image& image, float to, float seconds);
}
