#include "engine/interface/Shine.h"

#include "engine/app/Time.h"
#include "engine/interface/Image.h"

namespace
{
constexpr float BAND = 0.4f;                                     // of the picture's width
constexpr std::array STRIPS = {0.12f, 0.3f, 0.5f, 0.3f, 0.12f};  // how bright it is, from side to side
}

void Shine::Play()
{
    _startedAt = Time::UnscaledNow();
}

void Shine::OnEnabled()
{
    if (playsAtOnce)
        Play();
}

bool Shine::BeginPaint(Painter& painter, Appearance&)
{
    _toPixels = painter.Space();
    return true;
}

// After all that lies on the picture.
void Shine::EndPaint(Painter& painter)
{
    float share = _startedAt < 0 ? 1 : float(Time::UnscaledNow() - _startedAt) / std::max(duration, 0.01f);
    auto* image = share < 1 ? Object().Get<Image>() : nullptr;
    const auto* sprite = image ? image->GetSprite().Get() : nullptr;
    if (!sprite)
        return;
    painter.SetSpace(_toPixels);
    Box box = Rect().LocalBox();
    float width = box.size.x * BAND / float(STRIPS.size());
    float x = box.min.x + Lerp(-BAND, 1, share) * box.size.x;
    for (float light : STRIPS)
    {
        painter.PushClip({{x, box.min.y}, {width, box.size.y}});
        sprite->PaintInto(painter, box, 1, {.color = Color{}.WithAlpha(light), .blend = Blend::Add});
        painter.PopClip();
        x += width;
    }
}

void Shine::Describe(Fields& f)
{
    f.AddAll("duration, playsAtOnce", duration, playsAtOnce);
    f.Action("Play", [this] { Play(); });
}
