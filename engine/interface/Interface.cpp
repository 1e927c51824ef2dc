/*
 * Lays out, paints and searches the objects below the enabled canvases. Painting runs from the
 * lowest canvas up and from parents to children; the search for presses runs the other way, so
 * what was painted last is found first. Both lay out beforehand, so they work with the same
 * places. While an object is painted, its elements and those of its parents lie on one shared
 * stack.
 */
#include "engine/interface/Interface.h"

#include "engine/base/AtEnd.h"
#include "engine/drawing/Graphics.h"
#include "engine/interface/Canvas.h"

namespace
{
Vec2 s_size;  // the size at the last layout

// The elements between the canvas and the object that is being painted. The list is kept so that no frame has to
// allocate memory.
std::vector<Element*> s_onTheWay;

// Returns where the object's own elements begin; the caller must cut the list back to that size.
// Deeper calls append to the same list and may move its memory, so it is used by index only.
size_t PushElements(const SceneObject& object)
{
    size_t first = s_onTheWay.size();
    for (auto& component : object.Components())
        if (auto* element = component->IsEnabled() ? dynamic_cast<Element*>(component.get()) : nullptr)
            s_onTheWay.push_back(element);
    return first;
}

void PaintFrom(const SceneObject& object, Painter& painter, const Appearance& outer)
{
    if (!object.IsActive())
        return;
    // A copy, so that changes made by the elements reach the children but not the siblings.
    Appearance here = outer;
    const Matrix& world = object.World();
    size_t first = PushElements(object), begun = first;
    bool isHidden = false;
    for (; begun < s_onTheWay.size() && !isHidden; begun++)
    {
        // Set anew for each element, because the one before may have changed toPixels, as a
        // pressed button does.
        painter.SetSpace(here.toPixels * world);
        isHidden = !s_onTheWay[begun]->BeginPaint(painter, here);
    }
    // The loop has already stepped past the element that refused. If the second of three refuses,
    // begun is 2 and becomes 1, so only the first gets its EndPaint.
    if (isHidden)
        begun--;
    else
    {
        size_t last = begun;
        if (first != last)
            painter.SetSpace(here.toPixels * world);
        for (size_t i = first; i < last; i++)
            if (Box box = s_onTheWay[i]->PaintedBox(); box.size.x > 0 && here.visible.Overlaps(world.Around(box)))
                s_onTheWay[i]->Paint(painter, here);
        for (auto& child : object.Children())
            PaintFrom(*child, painter, here);
    }
    // Backwards, so that clips and faded layers close in the reverse order of their opening.
    while (begun-- > first)
        s_onTheWay[begun]->EndPaint(painter);
    s_onTheWay.resize(first);
}

// Visits the objects that catch presses at a point, topmost first, until `found` returns true.
template<class F> bool VisitAt(SceneObject& object, Vec2 point, const F& found)
{
    // A matrix that squeezes the object to nothing has no inverse, so no local point could be
    // found.
    if (!object.IsActive() || object.World().Determinant() == 0)
        return false;
    Vec2 local = object.ToLocal(point);
    bool catches = false;
    for (auto& component : object.Components())
        if (auto* element = component->IsEnabled() ? dynamic_cast<Element*>(component.get()) : nullptr)
        {
            // One refusal shuts out the object and all below it, and the search goes on behind
            // them.
            if (!element->LetsIn(local))
                return false;
            catches = catches || element->Catches(local);
        }
    auto children = object.Children();
    for (size_t i = children.size(); i-- > 0;)
        if (VisitAt(*children[i], point, found))
            return true;
    // The object comes after its children because they are painted over it.
    return catches && found(object);
}

template<class F> void VisitAllAt(Vec2 point, const F& found)
{
    Interface::LayOut();
    auto& canvases = Canvas::All();
    for (size_t i = canvases.size(); i-- > 0;)
        if (VisitAt(canvases[i]->Object(), point, found))
            return;
}
}

Vec2 Interface::Size()
{
    return Graphics::CanvasSize();
}

std::vector<SceneObject*> Interface::ElementsAt(Vec2 point)
{
    std::vector<SceneObject*> all;
    // False keeps the search going, so the list holds every hit, topmost first.
    VisitAllAt(point, [&](SceneObject& object) { return all.push_back(&object), false; });
    return all;
}

SceneObject* Interface::TopmostAt(Vec2 point)
{
    SceneObject* topmost = nullptr;
    VisitAllAt(point, [&](SceneObject& object) { return topmost = &object, true; });
    return topmost;
}

void Interface::LayOut()
{
    // The canvases are anchored to the whole screen, so a new size makes their rectangles stale.
    if (Size() != std::exchange(s_size, Size()))
        for (auto* canvas : Canvas::All())
            canvas->Rect().MarkStale();
    for (auto* canvas : Canvas::All())
        canvas->Rect().LayOutNow();
}

void Interface::Paint(Painter& painter)
{
    LayOut();
    RectTransform::SetAllSettled(true);
    // Takes the setting back however the function is left.
    AtEnd done{[] { RectTransform::SetAllSettled(false); }};
    Matrix toPixels = painter.Space();
    for (auto* canvas : Canvas::All())
        PaintFrom(canvas->Object(), painter, {.toPixels = toPixels, .visible = {{}, Size()}});
    painter.SetSpace(toPixels);
}
