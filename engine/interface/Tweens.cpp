/*
 * Builds tweens that run from a value's present state to a target. Each hands Change a way to read
 * and write its value, and Change maps a plain 0 to 1 tween onto the range between.
 */
#include "engine/interface/Tweens.h"

#include <optional>

namespace
{
// Changes a value from what it is at the tween's first step, which may come after a delay.
template<class T, class Read, class Write> Tween Change(SceneObject& owner, T to, float seconds, Read read, Write write)
{
    return Tweens::Value(owner, 0, 1, seconds,
                         [to, read, write, from = std::optional<T>()](float share) mutable
                         {
                             // Later steps keep this start, since the value itself moves with each
                             // write. A fill from 0.2 to 1 stands at 0.6 when the share is 0.5.
                             if (!from)
                                 from = read();
                             write(Lerp(*from, to, share));
                         });
}
}

Tween Tweens::Place(RectTransform& rect, Vec2 to, float seconds)
{
    return Change(
        rect.Object(), to, seconds, [&rect] { return rect.Place(); }, [&rect](Vec2 at) { rect.SetPlace(at); });
}

Tween Tweens::Size(RectTransform& rect, Vec2 to, float seconds)
{
    return Change(
        rect.Object(), to, seconds, [&rect] { return rect.Size(); }, [&rect](Vec2 size) { rect.SetSize(size); });
}

Tween Tweens::Fill(Image& image, float to, float seconds)
{
    return Change(
        image.Object(), to, seconds, [&image] { return image.fill; }, [&image](float fill) { image.fill = fill; });
}
