/*
 * Keeps the list of enabled canvases in painting order and changes how groups below them appear.
 * KindEnabled and KindDisabled maintain the list that layout, painting and the search for presses
 * walk through. CanvasGroup opens a faded layer in BeginPaint only for an opacity between 0 and 1,
 * and _isFading tells EndPaint whether there is one to close.
 */
#include "engine/interface/Canvas.h"

#include "engine/content/Localization.h"
#include "engine/interface/Interface.h"

namespace
{
std::vector<Canvas*> s_canvases;

// Enlarges `all` until it holds everything that an object and those below it paint, in canvas units.
void AddPainted(const SceneObject& object, std::optional<Box>& all)
{
    if (!object.IsActive())
        return;
    for (auto& component : object.Components())
        if (auto* element = dynamic_cast<Element*>(component.get()); element && element->IsEnabled())
            if (Box painted = element->PaintedBox(); painted.size.x > 0)
            {
                Box box = object.World().Around(painted);
                all = all ? all->With(box.min).With(box.Max()) : box;
            }
    for (auto& child : object.Children())
        AddPainted(*child, all);
}
}

const std::vector<Canvas*>& Canvas::All()
{
    return s_canvases;
}

void Canvas::CoverScreen()
{
    Rect().SetAnchor({{0, 0}, {1, 1}});
    Rect().SetInsets({});
    Rect().LayOutNow();
}

void Canvas::OnCreated()
{
    CoverScreen();
    _language = Localization::Changed().Add(*this,
                                            [this]
                                            {
                                                for (auto* rect : Object().GetAllInChildren<RectTransform>(true))
                                                    // The content may be a text of the old language.
                                                    if (rect->GetFit() != Fit::None)
                                                        rect->MarkStale();
                                            });
}

void Canvas::KindEnabled()
{
    auto above = [&](Canvas* other) { return other->order > order; };
    // Goes before the first canvas of a higher order, so among equals the one enabled last lies on
    // top: a new 5 among 0, 5, 10 lands just before the 10.
    s_canvases.insert(std::find_if(s_canvases.begin(), s_canvases.end(), above), this);
}

void Canvas::KindDisabled()
{
    std::erase(s_canvases, this);
}

bool CanvasGroup::BeginPaint(Painter& painter, Appearance& appearance)
{
    float opacity = Opacity();
    // Set before any return, because EndPaint also runs for a group that is fully opaque.
    _isFading = opacity < 1;
    if (opacity <= 0)
        return false;
    if (!_isFading)
        return true;
    std::optional<Box> painted;
    AddPainted(Object(), painted);
    // Returning false skips the children too and saves a layer that nobody would see. EndPaint is
    // not called then.
    if (!painted || !painted->Overlaps(appearance.visible))
        return false;
    // The box was gathered in canvas units, so the painter must leave the object's own space
    // first.
    painter.SetSpace(appearance.toPixels);
    painter.BeginFaded(opacity, painted->Common(appearance.visible));
    return true;
}

void CanvasGroup::EndPaint(Painter& painter)
{
    if (_isFading)
        painter.EndFaded();
}

bool GreyOut::BeginPaint(Painter&, Appearance& appearance)
{
    // Nested greys do not add up: 0.5 inside 0.8 stays 0.8.
    appearance.grey = std::max(appearance.grey, amount);
    return true;
}
