#pragma once

#include "engine/interface/Element.h"

// Base of components that place the children of their object. Hidden children take no room. Free children (see Rect)
// are not moved.
class LayoutGroup : public Element
{
public:
    Insets padding;
    Anchors align{{0, 1}, {0, 1}};  // where the children gather when there is room to spare: TopLeft, Centre ...

    virtual void Arrange() = 0;

    void Describe(Fields& f) override { f.AddAll(NAMED(padding, align)); }

protected:
    template<class F> void ForEachPlaced(const F& visit) const
    {
        for (auto& child : Object().Children())
            if (auto* rect = child->IsActive() ? child->Get<RectTransform>() : nullptr; rect && !rect->IsFree())
                visit(*rect);
    }
};

// Places the children side by side. Those with a `grow` share the width that is left.
class Row : public LayoutGroup
{
public:
    float spacing = 0;
    bool fill = false;  // children are as high as the row

    void Arrange() override;
    Vec2 ContentSize(float width) const override;
    void Describe(Fields& f) override;
};

// Places the children below each other. Those with a `grow` share the height that is left.
class Column : public LayoutGroup
{
public:
    float spacing = 0;
    bool fill = false;  // children are as wide as the column

    void Arrange() override;
    Vec2 ContentSize(float width) const override;
    void Describe(Fields& f) override;
};

// Places the children in equal cells, row by row from the top.
class Grid : public LayoutGroup
{
public:
    Vec2 cell{100, 100}, spacing;
    int32_t columns = 0;  // 0: as many as fit

    void Arrange() override;
    Vec2 ContentSize(float width) const override;
    void Describe(Fields& f) override;

private:
    int ColumnsIn(float width) const;
    int Count() const;
};
