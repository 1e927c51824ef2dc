#pragma once

#include "engine/objects/SceneObject.h"

// Which part of its parent a rectangle hangs on: shares from the lower left. Equal corners hold it at one point, others
// make it grow with the parent. Content names the usual ones: Centre, Top, TopLeft ... for a point, Fill for all,
// FillTop, FillMiddle, FillBottom for the whole width, FillLeft, FillCentre, FillRight for the whole height.
struct Anchors
{
    Vec2 min{0.5f, 0.5f}, max{0.5f, 0.5f};

    Vec2 Span() const { return max - min; }
    bool operator==(const Anchors&) const = default;
};

// Distances from the edges. Content: (left, top, right, bottom), (sides, top and bottom) or one for all.
struct Insets
{
    float left = 0, top = 0, right = 0, bottom = 0;

    Vec2 Size() const { return {left + right, top + bottom}; }
    bool operator==(const Insets&) const = default;
};

// Which of its sides follow its content: a text, a picture or the children that a row, column or grid holds.
ENUM(Fit, None = 0, Width, Height, Both)

// Gives an interface object its room. The object's place is that of the rectangle's pivot, in canvas units, y up from
// the lower left of the screen. All changes are laid out once, before the frame is drawn; asking for a size or a box
// lays out what is out of date first. In content:
//
//     object close
//         Rect anchor=TopRight place=(-32, -32) size=(88, 88)  # the pivot is on the same edges, unless it is given
//     object list
//         Rect insets=(48, 64, 48, 48)      # from the parent's edges; fills it when no anchor is given
class RectTransform : public Component
{
public:
    // Of the pivot, from the anchor.
    Vec2 Place() const;
    void SetPlace(Vec2 place);

    Vec2 Size() const;
    void SetSize(Vec2 size);

    const Anchors& Anchor() const { return _anchor; }
    void SetAnchor(Anchors anchor);  // keeps place and margin to the anchors
    Vec2 Pivot() const { return _pivot; }
    void SetPivot(Vec2 pivot);      // keeps the place: the rectangle moves
    void SetInsets(Insets insets);  // on the sides that grow with the parent

    Fit GetFit() const { return _fit; }

    Box LocalBox() const;  // around the pivot
    Box WorldBox() const;  // in canvas units; around the corners when it is turned
    bool Contains(Vec2 canvasPoint) const;

    // Puts everything below it in its place at once: for code that reads the places of objects right after a change.
    void LayOutNow() const;

    // While the frame is painted all is in its place, and nobody need look.
    static void SetAllSettled(bool settled);

    // Something that its size, or the order below it, depends on has changed.
    void MarkStale();

    // For rows, columns and grids.
    float Grow() const { return _grow; }     // its share of the room that is left over
    bool IsFree() const { return _isFree; }  // they leave it alone
    // When there is so much width at most, or exactly when it fills that.
    Vec2 WantedSize(float width, bool fills) const;
    void PutInto(const Box& box);  // `box` from the parent's lower left corner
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
    Vec2 _extent{100, 100};  // beyond what the anchors span
    Fit _fit = Fit::None;
    float _grow = 0;
    bool _isFree = false;

    Vec2 _size{100, 100};  // as laid out
    Vec2 _origin;          // what the place counts from, in the parent's space
    bool _isStale = true;
    bool _isHeld = false;  // by a row, column or grid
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
