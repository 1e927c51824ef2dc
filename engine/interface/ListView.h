#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/ScrollView.h"

class ListView;

// A row of a list. When a row leaves the view, its object is used again for other data.
class ListRow : public Component
{
public:
    int32_t Row() const { return _row; }  // the number of the data that it shows now

private:
    friend class ListView;
    int32_t _row = -1;
    std::string _template;
};

// Says what a list shows.
class ListSource
{
public:
    virtual ~ListSource() = default;
    virtual int32_t RowCount(ListView& list) = 0;
    virtual float RowSize(ListView& list, int32_t row) = 0;     // the row's length in the direction of scrolling
    virtual ListRow& ShowRow(ListView& list, int32_t row) = 0;  // fills a row that it gets from TakeRow
};

// A long list that only holds the rows in view. The list places its content itself. Positions count from the first
// row's upper edge, or from its left edge when the list scrolls across.
class ListView : public ScrollView
{
public:
    float spacing = 0;
    float reach = 0;  // how far a row paints beyond its own box

    void SetSource(ListSource& source) { _source = source; }
    // Shows the source's data anew, at once. `share` is the place in the list to show, from 0 (the beginning) to 1.
    void Reload(float share = 0);

    // Switches on a row of that template, used before or new. For the source.
    ListRow& TakeRow(const std::string& templateKey);
    ListRow* VisibleRow(int32_t row) const;  // none while the row is out of view

    float Position() const;
    void SetPosition(float position);
    float Share() const;

    // Scrolls until the row is at the beginning of the view, or as far as the list goes. A slow scroll does not begin
    // while a finger holds the list.
    void JumpTo(int32_t row, float seconds = 0, Ease ease = Ease::InOutQuad);

    void OnDragReady(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;
    void Describe(Fields& f) override;

protected:
    void OnLateUpdate() override;

private:
    float Along(Vec2 v) const { return horizontal ? v.x : v.y; }
    float Hidden() const;  // how far the list can scroll
    void ShowRows();
    void PutInOrder(ListRow& added);
    void PutAway(size_t shown);

    Ref<ListSource> _source;
    std::vector<float> _starts;  // the start of each row, and the end of the last one
    std::vector<Ref<ListRow>> _shown, _spare;
    Tween _jump;
};
