/*
 * Probes a label for interface on top of it about ten times a second and moves its opacity a step
 * per frame towards 0 or 1, so the costly look and the smooth fade run at different rates.
 */
#include "game/presentation/ShyLabel.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/WorldLabel.h"
#include "game/core/InputUtility.h"

namespace
{
constexpr float LOOK = 0.1f;  // seconds between looks, which take long
constexpr float CHANGE = 6;   // of the opacity, in a second
}

void ShyLabel::OnLateUpdate()
{
    auto* camera = Camera::Main();
    auto& label = *Object().Get<WorldLabel>();
    Box text = label.Bounds();
    if (!camera || Time::Delta() == 0 || !camera->VisibleArea().Overlaps(text))  // windows pause the game
        return;
    if (Time::ScaledNow() >= _nextLook)
    {
        _nextLook = Time::ScaledNow() + LOOK;
        Vec2 left{text.min.x, text.Centre().y}, right{text.Max().x, left.y};
        _isCovered = std::ranges::any_of(std::array{left, text.Centre(), right}, [&](Vec2 place)
                                         { return InputUtility::IsUIObjectAt(camera->WorldToCanvas(place)); });
    }
    Color color = label.GetColor();
    float step = CHANGE * Time::Delta();
    // The goal is held within one step of the present opacity: covered at 1 with a step of 0.1
    // gives 0.9.
    label.SetColor(color.WithAlpha(std::clamp(_isCovered ? 0.0f : 1.0f, color.a - step, color.a + step)));
}
