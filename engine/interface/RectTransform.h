#pragma once

#include "engine/objects/SceneObject.h"

// The part of the parent that a rectangle hangs on, as shares from the lower left. With equal corners the rectangle
// hangs on one point, with others it grows with the parent. Content names the usual ones: Centre, Top, TopLeft ... for
// a point, Fill for all, FillTop, FillMiddle, FillBottom for the whole width, FillLeft, FillCentre, FillRight for the
// whole height.
struct Anchors
{
    Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};

    Vec2 Span() const { return max - min; }
    bool operator==(const Anchors&) const = default;
};

// Distances from the edges. In content: (left, top, right, bottom), (sides, top and bottom) or one number for all.
struct Insets
{
    float left = 0, top = 0, right = 0, bottom = 0;

    Vec2 Size() const { return {left + right, top + bottom}; }
    bool operator==(const Insets&) const = default;
};

// The sides of a rectangle that follow the size of its content: a text, a picture, or the children in a row, column or
// grid.
ENUM(Fit, None = 0, Width, Height, Both)

// The rectangle of an interface object. The object's place is that of the rectangle's pivot, in canvas units from the
// lower left of the screen, y up. All changes are laid out together before the frame is drawn, or when code asks for a
// size or a box that is out of date. In content:
//
//     object close
//         Rect anchor=TopRight place=(-32, -32) size=(88, 88)  # the pivot is on the same edges, unless it is given
//     object list
//         Rect insets=(48, 64, 48, 48)      # from the parent's edges; fills it when no anchor is given
class RectTransform : public Component
{
public:
    // The way from the anchor to the pivot.
    Vec2 Place() const;
    void SetPlace(Vec2 place);

    Vec2 Size() const;
    void SetSize(Vec2 size);

    const Anchors& Anchor() const { return _anchor; }
    void SetAnchor(Anchors anchor);  // keeps the distances to the anchor
    Vec2 Pivot() const { return _pivot; }
    void SetPivot(Vec2 pivot);      // keeps the place, and so moves the rectangle
    void SetInsets(Insets insets);  // only for sides that grow with the parent

    Fit GetFit() const { return _fit; }

    Box LocalBox() const;  // counts from the pivot
    Box WorldBox() const;  // in canvas units; for a turned rectangle the upright box around it
    bool Contains(Vec2 canvasPoint) const;

    // Brings everything up to date at once: for code that reads the places of objects right after a change.
    void LayOutNow() const;

    // While the frame is painted everything is in place, so that nothing has to be checked.
    static void SetAllSettled(bool settled);

    // To be called when something changes that the rectangle's size, or the layout below it, depends on.
    void MarkStale();

    // For rows, columns and grids:
    float Grow() const { return _grow; }     // the share in the room that is left over
    bool IsFree() const { return _isFree; }  // they don't place this rectangle
    // The size that the rectangle wants when `width` is the most it can have, or the width that it `fills`.
    Vec2 WantedSize(float width, bool fills) const;
    void PutInto(const Box& box);  // `box` counts from the parent's lower left corner
    RectTransform* Parent() const;

    void Describe(Fields& f) override;

protected:
    void OnCreated() override;
    void OnParentChanged(bool keptWorldPlace) override;
    void OnChildrenChanged() override { MarkStale(); }

private:
    void HangBelowParent();
    void Settle(const RectTransform* parent);
    void ArrangeBelow();
    void PlaceFrom(const RectTransform* parent);
    Vec2 ContentSize(float width) const;
    bool Fits(Fit side) const { return _fit == side || _fit == Fit::Both; }

    Anchors _anchor;
    Vec2 _pivot{0.5f, 0.5f};
    Vec2 _extent{100, 100};  // the size beyond what the anchors span
    Fit _fit = Fit::None;
    float _grow = 0;
    bool _isFree = false;

    Vec2 _size{100, 100};  // the size at the last layout
    Vec2 _origin;          // the point, in the parent's space, from which the place counts
    bool _isStale = true;
    bool _isHeld = false;  // placed by a row, column or grid
};

template<> struct FieldType<Anchors>
{
    static void Read(const Json& from, Anchors& value, Fields& f);
    static void Write(std::string& to, const Anchors& value, Fields::For);
};
template<> struct FieldType<Insets>
{
    static void Read(const Json& from, Insets& value, Fields& f);
    static void Write(std::string& to, const Insets& value, Fields::For);
};
