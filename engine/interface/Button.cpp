/*
 * Records when the state of a pressable element changed and works out its look from the age of
 * those times, so nothing has to run between frames. OnPress, OnRelease and OnHover store a flag
 * and a time; BeginPaint turns them into scale, tint and offset for the object and all below it. A
 * button clicks on the press or on the tap, as _actsAtOnce says, but not on both.
 */
#include "engine/interface/Button.h"

#include "engine/app/Time.h"
#include "engine/drawing/Graphics.h"
#include "engine/objects/ObjectFields.h"

namespace
{
constexpr float PRESSED_SIZE = 0.95f;
constexpr Color PRESSED_TINT{0xe0 / 255.0f, 0xd8 / 255.0f, 0xe8 / 255.0f, 1};
constexpr float DISABLED_TEXT_ALPHA = 0.7f;
constexpr double PRESS_TIME = 0.06;  // seconds until a press shows, and until it has faded
constexpr float HOVER_GROWTH = 8;    // canvas units that the longer side grows by

// A refused press shakes the element from side to side: canvas units, seconds, number of swings.
constexpr float SHAKE = 14, SHAKE_TIME = 0.35f, SHAKES = 3;

// A negative time means no refusal yet. The swings die out evenly: at share 1/12 the sine peaks at
// 1 and gives 14 * 11/12, about 12.8 units.
float Aside(double refused)
{
    float share = float(Time::UnscaledNow() - refused) / SHAKE_TIME;
    return refused < 0 || share >= 1 ? 0 : SHAKE * (1 - share) * std::sin(share * SHAKES * 2 * PI);
}
}

void Pressable::SetInteractable(bool interactable)
{
    _isInteractable = interactable;
    ShowState();
}

void Pressable::ShowState()
{
    if (auto* image = _disabled ? Object().Get<Image>() : nullptr)
        image->SetStandIn(_isInteractable ? SpriteRef() : _disabled);
}

void Pressable::ShakeHead()
{
    _refusedAt = Time::UnscaledNow();
}

void Pressable::OnPress(PointerEvent&)
{
    if (!_isInteractable)
        return;
    _isPressed = true;
    _pressedAt = Time::UnscaledNow();
}

void Pressable::OnRelease(PointerEvent&)
{
    // Only a press that was taken may start the fade, or the release after a refused one would
    // darken the element for a moment.
    if (std::exchange(_isPressed, false))
        _releasedAt = Time::UnscaledNow();
}

void Pressable::OnHover(bool begins)
{
    bool isHovered = begins && _isInteractable;
    if (std::exchange(_isHovered, isHovered) != isHovered)
        _hoverChangedAt = Time::UnscaledNow();
}

float Pressable::Since(double change)
{
    // A change that never happened counts as finished, so 1 - Since(-1) is 0 and a new element
    // paints at rest.
    return change < 0 ? 1 : Clamp01(float((Time::UnscaledNow() - change) / PRESS_TIME));
}

bool Pressable::BeginPaint(Painter&, Appearance& appearance)
{
    float pressed = _isPressed ? Since(_pressedAt) : 1 - Since(_releasedAt);
    float hovered = _isHovered ? Since(_hoverChangedAt) : 1 - Since(_hoverChangedAt);
    float aside = Aside(_refusedAt);
    if (pressed > 0 || hovered > 0 || aside != 0)
    {
        Vec2 size = Rect().Size();
        // A 200 by 80 element gets 1 + 8 / 200 = 1.04, so 208 units; the 1.0 keeps an empty
        // rectangle from dividing by zero.
        float swollen = 1 + HOVER_GROWTH / std::max({size.x, size.y, 1.0f});
        float scale = Lerp(1, PRESSED_SIZE, pressed) * Lerp(1, swollen, hovered);
        // A picture that fills the screen would show what lies behind its edges.
        if (size.y >= Graphics::CANVAS_HEIGHT)
            scale = 1;
        // Scaling has to leave the centre in place: for centre 100 and scale 0.95 the offset is 5,
        // and 5 + 95 is 100 again.
        Vec2 centre = Object().ToWorld(Rect().LocalBox().Centre());
        appearance.toPixels =
            appearance.toPixels * Matrix::Place(centre * (1 - scale) + Vec2{aside, 0}, 0, {scale, scale});
        appearance.tint = appearance.tint * Lerp(Color{}, PRESSED_TINT, pressed);
    }
    if (!_isInteractable)
        appearance.textAlpha *= DISABLED_TEXT_ALPHA;
    return true;
}

void Pressable::Describe(Fields& f)
{
    bool& interactable = _isInteractable;
    f.AddAll(NAMED(interactable, _disabled));
    // Reading sets the flag without SetInteractable, so the image must be brought up to date here.
    if (f.IsReading())
        ShowState();
}

void Button::OnPress(PointerEvent& event)
{
    Pressable::OnPress(event);
    // The base method returns silently when it refuses a press, so the check is needed again.
    if (_actsAtOnce && IsInteractable())
        Click();
}

void Button::OnTap(PointerEvent&)
{
    if (!_actsAtOnce && IsInteractable())
        Click();
}

void Button::Describe(Fields& f)
{
    Pressable::Describe(f);
    f.Add("tapped", tapped);
    f.AddAll(NAMED(_actsAtOnce));
}
