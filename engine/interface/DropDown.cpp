/*
 * Shows the chosen text in a caption and opens a list to choose another. OnTap builds the list
 * from a template below the canvas and becomes its source; ShowRow then fills the rows, and a tap
 * on one closes the list before SetIndex raises the event. While _open is set, further taps do
 * nothing.
 */
#include "engine/interface/DropDown.h"

#include "engine/content/Templates.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

void DropDown::OnCreated()
{
    Show();
}

void DropDown::Show()
{
    // The index is 0 even without options, so the range check is what leaves the caption empty.
    if (_caption)
        _caption->SetText(size_t(_index) < _options.size() ? _options[size_t(_index)] : "");
}

void DropDown::SetOptions(std::vector<std::string> options)
{
    Close();
    _options = std::move(options);
    _index = 0;
    Show();
}

void DropDown::SetIndex(int32_t index)
{
    if (index == _index || index < 0 || size_t(index) >= _options.size())
        return;
    _index = index;
    Show();
    changed.RaiseToAll(index);
}

void DropDown::Close()
{
    if (_open)
        _open->Destroy();
    _open = nullptr;
}

void DropDown::OnTap(PointerEvent&)
{
    auto* canvas = Object().GetInParents<Canvas>();
    if (!IsInteractable() || _open || !canvas || _options.empty())
        return;
    _open = Templates::Instantiate(_list, &canvas->Object());
    if (auto* around = _open->Get<Button>())
        around->tapped.Add([this] { Close(); });
    auto* list = _open->GetInChildren<ListView>();
    if (!list)
        return;

    Box own = Rect().WorldBox();
    float height = float(std::min(_rowsSeen, int32_t(_options.size()))) * _rowSize;
    auto& rect = list->Rect();
    rect.SetAnchor({{0, 0}, {0, 0}});
    rect.SetPivot({0, 1});
    rect.SetSize({own.size.x, height});
    // The pivot is the upper left corner. For a field from y 100 to 160 and six rows of 64, 100 is
    // less than 384, so the top goes to 544 and the list stands on the field.
    bool hasRoom = own.min.y >= height;
    rect.Object().SetPosition({own.min.x, hasRoom ? own.min.y : own.Max().y + height});
    list->SetSource(*this);
    list->Reload();
    list->JumpTo(_index);
}

ListRow& DropDown::ShowRow(ListView& list, int32_t row)
{
    ListRow& shown = list.TakeRow(_row);
    if (auto* label = shown.Object().GetInChildren<Label>())
        label->SetText(_options[size_t(row)]);
    if (auto* button = shown.Object().GetInChildren<Button>())
    {
        // A row that is used again would otherwise still choose its earlier index as well.
        button->tapped.Clear();
        button->tapped.Add(
            [this, row]
            {
                Close();
                SetIndex(row);
            });
    }
    return shown;
}

void DropDown::Describe(Fields& f)
{
    Pressable::Describe(f);
    f.AddAll(NAMED(_options, _list, _row, _rowSize, _rowsSeen, _caption, changed));
}
