/*
 * Works out the size and position of rectangles from their anchors, pivot, extent and content. A
 * changed size, anchor, pivot or inset marks the rectangle and those above it as stale. Reading a
 * size or box then calls LayOutNow, which goes down from the topmost stale rectangle, parents
 * before children: Settle computes a rectangle from its parent, and a layout group may place it
 * through PutInto instead. The object's local position is _origin plus the place, so Settle moves
 * the object only by the change of _origin. The shared flag s_isSettled keeps reads during a
 * layout from starting another.
 */
#include "engine/interface/RectTransform.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/LayoutGroup.h"

#include <array>

namespace
{
constexpr float NO_LIMIT = 1e6f;  // canvas units

bool s_isSettled = false;  // everything is in place, or is being laid out now

struct Named
{
    std::string_view name;
    Anchors anchors;
};
constexpr float HALF = 0.5f;
const std::array ANCHORS = {
    Named{"Centre", {{HALF, HALF}, {HALF, HALF}}},
    Named{"Left", {{0, HALF}, {0, HALF}}},
    Named{"Right", {{1, HALF}, {1, HALF}}},
    Named{"Top", {{HALF, 1}, {HALF, 1}}},
    Named{"Bottom", {{HALF, 0}, {HALF, 0}}},
    Named{"TopLeft", {{0, 1}, {0, 1}}},
    Named{"TopRight", {{1, 1}, {1, 1}}},
    Named{"BottomLeft", {{0, 0}, {0, 0}}},
    Named{"BottomRight", {{1, 0}, {1, 0}}},
    Named{"Fill", {{0, 0}, {1, 1}}},
    Named{"FillTop", {{0, 1}, {1, 1}}},
    Named{"FillMiddle", {{0, HALF}, {1, HALF}}},
    Named{"FillBottom", {{0, 0}, {1, 0}}},
    Named{"FillLeft", {{0, 0}, {0, 1}}},
    Named{"FillCentre", {{HALF, 0}, {HALF, 1}}},
    Named{"FillRight", {{1, 0}, {1, 1}}},
};

// The usual pivot. An element that hangs on an edge has its pivot there, and so lies inside.
float PivotAt(float min, float max)
{
    return min == max && (min == 0 || min == 1) ? min : HALF;
}

// Visits the rectangles directly below an object, also those below children without a rectangle.
template<class F> void ForEachRectBelow(const SceneObject& object, const F& visit)
{
    for (auto& child : object.Children())
    {
        // The descent ends at the first rectangle on each branch, so what is visited matches what
        // Parent() finds on the way up.
        if (auto* rect = child->Get<RectTransform>())
            visit(*rect);
        else
            ForEachRectBelow(*child, visit);
    }
}
}

RectTransform* RectTransform::Parent() const
{
    for (auto* object = Object().Parent(); object; object = object->Parent())
        if (auto* rect = object->Get<RectTransform>())
            return rect;
    return nullptr;
}

// Staleness

void RectTransform::MarkStale()
{
    // If a rectangle is stale, all those above it are stale, too.
    for (auto* rect = this; rect && !rect->_isStale; rect = rect->Parent())
        rect->_isStale = true;
}

void RectTransform::SetAllSettled(bool settled)
{
    // While this is set, LayOutNow returns before it walks up, and reads give the values of the
    // last layout.
    s_isSettled = settled;
}

void RectTransform::LayOutNow() const
{
    if (s_isSettled)
        return;
    RectTransform* top = nullptr;
    // The walk goes on to the root even if this rectangle is not stale, because a stale one above
    // it can still change its size.
    for (auto* rect = const_cast<RectTransform*>(this); rect; rect = rect->Parent())
        if (rect->_isStale)
            top = rect;
    if (!top)
        return;
    s_isSettled = true;
    top->Settle(top->Parent());
    top->ArrangeBelow();
    s_isSettled = false;
}

// Laying out: parents first

void RectTransform::PlaceFrom(const RectTransform* parent)
{
    // For a parent of 200 x 100 with its pivot in the middle and an anchor at (1, 1), the origin
    // is (0.5, 0.5) * (200, 100) = (100, 50). Without a parent it counts from the screen's lower
    // left.
    Vec2 room = parent ? parent->_size : Interface::Size();
    Vec2 anchor = _anchor.min + _anchor.Span() * _pivot;
    Vec2 origin = (anchor - (parent ? parent->_pivot : Vec2{})) * room;
    // Moving by the difference keeps the place, even if SetPlace was called since the last layout.
    Object().SetLocalPosition(Object().LocalPosition() + origin - _origin);
    _origin = origin;
}

void RectTransform::Settle(const RectTransform* parent)
{
    if (_isHeld && parent)
        return;  // the row, column or grid that holds this rectangle places it
    // With a span of 1, a parent 200 wide and an extent of -20, the width is 180. With a span of 0
    // the extent is the whole width.
    Vec2 size = _anchor.Span() * (parent ? parent->_size : Interface::Size()) + _extent;
    // Width comes before height, since the height of the content is measured at the final width.
    if (Fits(Fit::Width))
        size.x = ContentSize(NO_LIMIT).x;
    if (Fits(Fit::Height))
        size.y = ContentSize(size.x).y;
    // ArrangeBelow skips rectangles that are not stale, so without this the children would not
    // follow a new size.
    if (size != _size)
        _isStale = true;
    _size = size;
    PlaceFrom(parent);
}

// Called by a group for a child, so there must be a parent. PlaceFrom brings _origin up to date
// first; the position it sets is then replaced by the one in the box.
void RectTransform::PutInto(const Box& box)
{
    if (box.size != _size)
        _isStale = true;
    _size = box.size;
    auto* parent = Parent();
    PlaceFrom(parent);
    Object().SetLocalPosition(box.min + _pivot * box.size - parent->_pivot * parent->_size);
}

void RectTransform::ArrangeBelow()
{
    if (!_isStale)
        return;
    _isStale = false;
    auto* group = Object().Get<LayoutGroup>();
    if (group && !group->IsEnabled())
        group = nullptr;
    // A group holds only direct children that are active and not free. The rest are settled from
    // their anchors here, also those below an object without a rectangle.
    ForEachRectBelow(Object(),
                     [&](RectTransform& child)
                     {
                         child._isHeld = group && child.Object().IsActive() && !child._isFree &&
                                         child.Object().Parent() == &Object();
                         child.Settle(this);
                     });
    if (group)
        group->Arrange();
    // Goes deeper only after the group has arranged, because PutInto may have given a child a new
    // size and made it stale.
    ForEachRectBelow(Object(), [](RectTransform& child) { child.ArrangeBelow(); });
}

Vec2 RectTransform::ContentSize(float width) const
{
    // Takes the largest width and the largest height separately, so they may come from different
    // elements.
    Vec2 content;
    for (auto& component : Object().Components())
        if (auto* element = dynamic_cast<const Element*>(component.get()); element && element->IsEnabled())
        {
            Vec2 size = element->ContentSize(width);
            content = {std::max(content.x, size.x), std::max(content.y, size.y)};
        }
    return content;
}

Vec2 RectTransform::WantedSize(float width, bool fills) const
{
    // Starts from _extent and not _size: for a held rectangle, SetSize stores the full size there.
    Vec2 size = _extent;
    if (fills)
        size.x = width;
    else if (Fits(Fit::Width))
        size.x = ContentSize(width).x;
    if (Fits(Fit::Height))
        size.y = ContentSize(size.x).y;
    return size;
}

// Gives a new rectangle its place at once, though the parent may still have to make room for it.
void RectTransform::HangBelowParent()
{
    // Settle would return at once for a rectangle that is still held, perhaps by the group of its
    // former parent. The parent's next layout decides anew who holds it.
    _isHeld = false;
    _isStale = true;
    s_isSettled = true;
    auto* parent = Parent();
    Settle(parent);
    ArrangeBelow();
    s_isSettled = false;
    if (parent)
        parent->MarkStale();
}

void RectTransform::OnCreated()
{
    if (_isStale)  // code has added this rectangle
        HangBelowParent();
}

void RectTransform::OnParentChanged(bool keptWorldPlace)
{
    // Settling shifts the object by the change of origin. If the world place was kept, the
    // position from before is put back, and the place changes instead.
    Vec2 position = Object().LocalPosition();
    HangBelowParent();
    if (keptWorldPlace)
        Object().SetLocalPosition(position);
}

// Reading and setting

Vec2 RectTransform::Place() const
{
    LayOutNow();
    return Object().LocalPosition() - _origin;
}

void RectTransform::SetPlace(Vec2 place)
{
    Object().SetLocalPosition(_origin + place);
}

Vec2 RectTransform::Size() const
{
    LayOutNow();
    return _size;
}

void RectTransform::SetSize(Vec2 size)
{
    // Both the comparison and the parent's size below need an up-to-date layout.
    LayOutNow();
    if (size == _size)
        return;
    auto* parent = Parent();
    // Reverses the sum in Settle: size 180 in a parent 200 wide with a span of 1 gives an extent
    // of -20. A held rectangle keeps the whole size, as its group doesn't go by the anchors.
    _extent = _isHeld ? size : size - _anchor.Span() * (parent ? parent->_size : Interface::Size());
    MarkStale();
}

void RectTransform::SetAnchor(Anchors anchor)
{
    if (anchor == _anchor)
        return;
    _anchor = anchor;
    MarkStale();
}

void RectTransform::SetPivot(Vec2 pivot)
{
    if (pivot == _pivot)
        return;
    _pivot = pivot;
    MarkStale();
}

void RectTransform::SetInsets(Insets insets)
{
    // With anchors from 0 to 1, pivot 0.5, left 48 and right 16, the extent is -64 and the place
    // 16. In a parent 200 wide that makes a width of 136 around 116, from 48 to 184. A side
    // without a span keeps its extent and place.
    Vec2 place = Object().LocalPosition() - _origin;
    if (_anchor.Span().x > 0)
    {
        _extent.x = -(insets.left + insets.right);
        place.x = Lerp(insets.left, -insets.right, _pivot.x);
    }
    if (_anchor.Span().y > 0)
    {
        _extent.y = -(insets.bottom + insets.top);
        place.y = Lerp(insets.bottom, -insets.top, _pivot.y);
    }
    SetPlace(place);
    MarkStale();
}

Box RectTransform::LocalBox() const
{
    LayOutNow();
    return {-(_pivot * _size), _size};
}

Box RectTransform::WorldBox() const
{
    Box box = LocalBox();
    return Object().World().Around(box);
}

bool RectTransform::Contains(Vec2 canvasPoint) const
{
    Box box = LocalBox();
    const Matrix& world = Object().World();
    // An object scaled to zero has no inverse matrix, and so contains no point.
    return world.Determinant() != 0 && box.Contains(world.Inverse() * canvasPoint);
}

// Content

void RectTransform::Describe(Fields& f)
{
    // The anchor comes first, as a new one resets the pivot, and the extent of sides that grow; a
    // pivot or size read afterwards then replaces these defaults. FillTop gives the pivot (0.5, 1)
    // and a width extent of 0.
    Anchors anchor = _anchor;
    f.Add("anchor", anchor);
    if (anchor != _anchor)
    {
        _anchor = anchor;
        _pivot = {PivotAt(anchor.min.x, anchor.max.x), PivotAt(anchor.min.y, anchor.max.y)};
        if (anchor.Span().x > 0)
            _extent.x = 0;
        if (anchor.Span().y > 0)
            _extent.y = 0;
    }
    Vec2 place = Object().LocalPosition() - _origin;
    Vec2& size = _extent;
    f.AddAll(NAMED(_pivot, size, place, _fit, _grow, _isFree));
    SetPlace(place);
    std::optional<Insets> insets;
    f.Add("insets", insets);
    if (!insets)
        return;
    // SetInsets acts only on sides with a span, so an anchor on a single point is widened to the
    // whole parent first.
    if (_anchor.Span() == Vec2{})
        _anchor = {{0, 0}, {1, 1}};
    SetInsets(*insets);
}

void FieldType<Anchors>::Read(const Json& from, Anchors& value, Fields& f)
{
    if (from.is_string())
    {
        for (auto& [name, anchors] : ANCHORS)
            if (EqualsIgnoringCase(name, from.get_ref<const std::string&>()))
            {
                value = anchors;
                return;
            }
        FieldText::Expected("Centre, TopLeft, Fill ...", from);
    }
    std::vector<float> numbers;
    FieldType<std::vector<float>>::Read(from, numbers, f);
    // Two numbers make both corners the same point; four are the lower left corner, then the upper
    // right.
    if (numbers.size() == 2)
        value = {{numbers[0], numbers[1]}, {numbers[0], numbers[1]}};
    else if (numbers.size() == 4)
        value = {{numbers[0], numbers[1]}, {numbers[2], numbers[3]}};
    else
        FieldText::Expected("two or four shares", from);
}

void FieldType<Anchors>::Write(std::string& to, const Anchors& value, Fields::For purpose)
{
    // Writes four numbers even for an anchor that has a name; Read takes them in the same order.
    FieldType<std::vector<float>>::Write(to, {value.min.x, value.min.y, value.max.x, value.max.y}, purpose);
}

void FieldType<Insets>::Read(const Json& from, Insets& value, Fields& f)
{
    std::vector<float> n;
    FieldType<std::vector<float>>::Read(from, n, f);
    if (n.size() == 1)
        value = {n[0], n[0], n[0], n[0]};
    else if (n.size() == 2)
        value = {n[0], n[1], n[0], n[1]};
    else if (n.size() == 4)
        value = {n[0], n[1], n[2], n[3]};
    else
        FieldText::Expected("one, two or four distances", from);
}

void FieldType<Insets>::Write(std::string& to, const Insets& value, Fields::For purpose)
{
    FieldType<std::vector<float>>::Write(to, {value.left, value.top, value.right, value.bottom}, purpose);
}
