#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/ScrollView.h"

class ListView;

// A row of a list. It is used again for other data when it has left the view.
class ListRow : public Component
{
public:
    int32_t Row() const { return _row; }  // which one it shows now

private:
    friend class ListView;
    int32_t _row = -1;
    std::string _template;
};

// A component that says what a list shows.
class ListSource
{
public:
    virtual ~ListSource() = default;
    virtual int32_t RowCount(ListView& list) = 0;
    virtual float RowSize(ListView& list, int32_t row) = 0;     // along the way it scrolls
    virtual ListRow& ShowRow(ListView& list, int32_t row) = 0;  // one from TakeRow, filled
};

// A long list that only holds the rows in view. Its content is laid out by itself; positions count from the first row's
// edge: the upper one, or the left one when it scrolls across.
class ListView : public ScrollView
{
public:
    float spacing = 0;
    float reach = 0;  // how far a row paints beyond its own room

    void SetSource(ListSource& source) { _source = source; }
    // Shows the data anew, at once; `share` says where, from 0 (the beginning) to 1.
    void Reload(float share = 0);

    // For the source: a row of that template, used before or new, switched on.
    ListRow& TakeRow(const std::string& templateKey);
    ListRow* VisibleRow(int32_t row) const;  // none while it is out of view

    float Position() const;
    void SetPosition(float position);
    float Share() const;

    // Brings a row to the beginning of the view, as far as the list goes. It doesn't scroll away under a finger.
    void JumpTo(int32_t row, float seconds = 0, Ease ease = Ease::InOutQuad);

    void OnDragReady(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;
    void Describe(Fields& f) override;

protected:
    void OnLateUpdate() override;

private:
    float Along(Vec2 v) const { return horizontal ? v.x : v.y; }
    float Hidden() const;  // how far it can scroll
    void ShowRows();
    void PutInOrder(ListRow& added);
    void PutAway(size_t shown);

    Ref<ListSource> _source;
    std::vector<float> _starts;  // of each row, and the end of the last
    std::vector<Ref<ListRow>> _shown, _spare;
    Tween _jump;
};
