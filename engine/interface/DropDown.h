#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/ListView.h"

class Label;

// Shows one of several texts and lets the player pick another from a list that opens below it, or above it when there
// is no room. The list is a template with a ListView in it, placed above all else while it is open; a tap beside it
// closes it. Its rows are templates with a ListRow, a Button and a Label.
class DropDown : public Pressable, public ListSource
{
public:
    Event<int32_t> changed;  // raised for the player's and for the code's choices

    void SetOptions(std::vector<std::string> options);  // chooses the first one without raising `changed`
    int32_t Index() const { return _index; }
    void SetIndex(int32_t index);

    bool IsOpen() const { return bool(_open); }
    void Close();

    void OnTap(PointerEvent& event) override;
    void Describe(Fields& f) override;

protected:
    void OnCreated() override;
    void OnDisabled() override { Close(); }

    int32_t RowCount(ListView&) override { return int32_t(_options.size()); }
    float RowSize(ListView&, int32_t) override { return _rowSize; }
    ListRow& ShowRow(ListView& list, int32_t row) override;

private:
    void Show();

    std::vector<std::string> _options;
    int32_t _index = 0;
    std::string _list, _row;  // keys of the templates
    float _rowSize = 64;
    int32_t _rowsSeen = 6;
    Ref<Label> _caption;
    Ref<SceneObject> _open;
};
