/*
 * Finds or adds the rectangle once, then keeps its address.
 */
#include "engine/interface/Element.h"

RectTransform& Element::Rect() const
{
    if (!_rect)
        _rect = &Object().GetOrAdd<RectTransform>();
    return *_rect;
}
