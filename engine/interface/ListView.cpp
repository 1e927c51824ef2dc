/*
 * Scrolls through many rows with objects for just those near the view. Reload asks the source for
 * the size of each row, keeps the starts in `_starts` and sizes the content; until it has run, no
 * row is shown. SetPosition and OnLateUpdate then call ShowRows, which moves rows that left the
 * view to `_spare` and has the source fill the missing ones through TakeRow.
 */
#include "engine/interface/ListView.h"

#include "engine/content/Templates.h"

float ListView::Hidden() const
{
    return _starts.empty() ? 0 : std::max(0.0f, _starts.back() - Along(Rect().Size()));
}

float ListView::Position() const
{
    auto* content = Content();
    if (!content)
        return 0;
    Box view = Rect().LocalBox(), rows = content->LocalBox();
    // Brings the content's box into the view's own space, where the distance between their
    // beginnings is the position.
    rows.min += content->Object().LocalPosition();
    return horizontal ? view.min.x - rows.min.x : rows.Max().y - view.Max().y;
}

void ListView::SetPosition(float position)
{
    float by = std::clamp(position, 0.0f, Hidden()) - Position();
    MoveContent(horizontal ? Vec2{-by, 0} : Vec2{0, by});
    StopMovement();
    ShowRows();
}

float ListView::Share() const
{
    float hidden = Hidden();
    return hidden > 0 ? Position() / hidden : 0;
}

void ListView::Reload(float share)
{
    // A running jump aims at a place worked out from the old `_starts`.
    _jump.Kill();
    // Puts the rows away from the last to the first. The first row is then the first to be used again, so that the
    // object under a finger stays the same.
    std::ranges::sort(_shown, {}, [](auto& row) { return row ? row->_row : -1; });
    while (!_shown.empty())
        PutAway(_shown.size() - 1);
    int32_t count = _source ? _source->RowCount(*this) : 0;
    // Gets one entry more than there are rows: sizes 100 and 50 with a spacing of 10 give 0, 110
    // and 170, and the end then becomes 160, as no gap follows the last row.
    _starts.assign(1, 0);
    for (int32_t row = 0; row < count; row++)
        _starts.push_back(_starts.back() + _source->RowSize(*this, row) + spacing);
    if (count > 0)
        _starts.back() -= spacing;

    auto* content = Content();
    if (!content)
        content = &SceneObject::Create("rows", &Object()).Add<RectTransform>();
    content->SetAnchor(horizontal ? Anchors{{0, 0}, {0, 1}} : Anchors{{0, 1}, {1, 1}});
    content->SetPivot(horizontal ? Vec2{0, 0.5f} : Vec2{0.5f, 1});
    Vec2 size = Rect().Size();
    content->SetSize(horizontal ? Vec2{_starts.back(), size.y} : Vec2{size.x, _starts.back()});
    SetPosition(share * Hidden());
}

ListRow& ListView::TakeRow(const std::string& templateKey)
{
    for (size_t i = _spare.size(); i-- > 0;)
        if (auto row = _spare[i]; row && row->_template == templateKey)
        {
            _spare.erase(_spare.begin() + long(i));
            row->Object().SetActive(true);
            return *row;
        }
    SceneObject& object = Templates::Instantiate(templateKey, &Content()->Object());
    auto* row = object.Get<ListRow>();
    if (!row)
        throw std::runtime_error("the template \"" + templateKey + "\" is no row of a list");
    row->_template = templateKey;
    return *row;
}

void ListView::PutAway(size_t shown)
{
    auto row = _shown[shown];
    _shown.erase(_shown.begin() + long(shown));
    if (!row)
        return;
    row->_row = -1;
    row->Object().SetActive(false);
    _spare.push_back(row);
}

ListRow* ListView::VisibleRow(int32_t row) const
{
    for (auto& shown : _shown)
        if (shown && shown->_row == row)
            return shown.Get();
    return nullptr;
}

// Each row in view lies over the one before it.
void ListView::PutInOrder(ListRow& added)
{
    ListRow* next = nullptr;
    for (auto& shown : _shown)
        if (shown && shown->_row > added._row && (!next || shown->_row < next->_row))
            next = shown.Get();
    if (!next)
        return added.Object().SetAsLastSibling();
    size_t place = next->Object().SiblingIndex();
    // Taking the object out from below `next` shifts `next` down by one: with `next` at 4, an
    // object from 1 goes to 3, one from 6 to 4.
    added.Object().SetSiblingIndex(added.Object().SiblingIndex() < place ? place - 1 : place);
}

void ListView::ShowRows()
{
    if (_starts.size() < 2 || !_source)
        return;
    float from = Position() - reach, to = Position() + Along(Rect().Size()) + reach;
    auto rowAt = [&](float position)
    {
        // Finds the last row that starts at or before the position: with starts 0, 110 and an end
        // of 160, 120 gives row 1. Places outside the list give its first or last row.
        long after = std::upper_bound(_starts.begin(), _starts.end(), position) - _starts.begin();
        return int32_t(std::clamp(after - 1, 0L, long(_starts.size()) - 2));
    };
    int32_t first = rowAt(from), last = rowAt(to);
    for (size_t i = _shown.size(); i-- > 0;)
        if (!_shown[i] || _shown[i]->_row < first || _shown[i]->_row > last)
            PutAway(i);
    // By now `_shown` holds just rows of this range, each once, so equal counts mean that none is
    // missing and the search can end.
    for (int32_t row = first; row <= last && size_t(last - first + 1) > _shown.size(); row++)
    {
        if (VisibleRow(row))
            continue;
        // The row gets its number after the source has filled it; until then Row() returns -1.
        ListRow& shown = _source->ShowRow(*this, row);
        shown._row = row;
        PutInOrder(shown);
        _shown.push_back(&shown);
        auto& rect = *shown.Object().Get<RectTransform>();
        float start = _starts[size_t(row)];
        // The starts include the gap after each row but the last: 110 - 0 - 10 is 100, and 160 -
        // 110 is 50.
        float size = _starts[size_t(row) + 1] - start - (size_t(row) + 2 < _starts.size() ? spacing : 0);
        rect.SetAnchor(horizontal ? Anchors{{0, 0}, {0, 1}} : Anchors{{0, 1}, {1, 1}});
        rect.SetPivot(horizontal ? Vec2{0, 0.5f} : Vec2{0.5f, 1});
        rect.SetPlace(horizontal ? Vec2{start, 0} : Vec2{0, -start});
        Vec2 across = Content()->Size();
        rect.SetSize(horizontal ? Vec2{size, across.y} : Vec2{across.x, size});
    }
}

void ListView::JumpTo(int32_t row, float seconds, Ease ease)
{
    _jump.Kill();
    if (_starts.size() < 2 || (seconds > 0 && Pointer::Holds(Object())))
        return;
    float to = _starts[size_t(std::clamp(row, 0, int32_t(_starts.size()) - 2))];
    if (seconds <= 0)
        return SetPosition(to);
    // Aims no further than the list can scroll; otherwise SetPosition would clamp the last steps
    // and cut the easing off.
    _jump = Tweens::Value(Object(), Position(), std::min(to, Hidden()), seconds, [this](float at) { SetPosition(at); });
    _jump.SetEase(ease);
}

void ListView::OnDragReady(PointerEvent& event)
{
    // Otherwise the tween would go on setting the position against the finger.
    _jump.Kill();
    ScrollView::OnDragReady(event);
}

void ListView::OnWheel(PointerEvent& event)
{
    _jump.Kill();
    ScrollView::OnWheel(event);
}

void ListView::OnLateUpdate()
{
    ScrollView::OnLateUpdate();
    ShowRows();
}

void ListView::Describe(Fields& f)
{
    ScrollView::Describe(f);
    f.AddAll(NAMED(spacing, reach));
    vertical = !horizontal;
}
