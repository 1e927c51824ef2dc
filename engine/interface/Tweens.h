#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Image.h"

// Changes that only the interface knows, beside those of Tween.h.
namespace Tweens
{
Tween Place(RectTransform& rect, Vec2 to, float seconds);  // from its anchor
Tween Size(RectTransform& rect, Vec2 to, float seconds);
Tween Fill(Image& image, float to, float seconds);
}
