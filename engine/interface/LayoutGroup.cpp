/*
 * Places children in a line or in cells, and tells how much room they want. Row and Column go over
 * the children twice: the first pass sums wanted lengths and `grow` shares in a Run, the second
 * gives out boxes from that sum, so both have to ask a child with the same arguments. Grid needs
 * just the number of children, as its cells have one size.
 */
#include "engine/interface/LayoutGroup.h"

namespace
{
// Children in a line: their length with all spacing, and the sum of their `grow` shares.
struct Run
{
    float length = 0, growth = 0;
    int count = 0;

    void Add(float size, float grow, float spacing)
    {
        // Spacing goes before each child but the first: 100, 50 and 30 with a spacing of 10 make
        // 200.
        length += size + (count++ ? spacing : 0);
        growth += grow;
    }
};
}

void Row::Arrange()
{
    Vec2 room = Rect().Size() - padding.Size();
    Run run;
    ForEachPlaced([&](RectTransform& child) { run.Add(child.WantedSize(room.x, false).x, child.Grow(), spacing); });
    float left = std::max(0.0f, room.x - run.length);
    // The spare room is not clamped here, unlike in `left`: children of 400 in a room of 300,
    // centred, begin 50 before the padding's inner edge and stick out evenly.
    float x = padding.left + (run.growth > 0 ? 0 : (room.x - run.length) * align.min.x);
    ForEachPlaced(
        [&](RectTransform& child)
        {
            Vec2 size = child.WantedSize(room.x, false);
            if (run.growth > 0)
                size.x += left * child.Grow() / run.growth;
            if (fill)
                size.y = room.y;
            child.PutInto({{x, padding.bottom + (room.y - size.y) * align.min.y}, size});
            x += size.x + spacing;
        });
}

Vec2 Row::ContentSize(float width) const
{
    Run run;
    float height = 0;
    ForEachPlaced(
        [&](RectTransform& child)
        {
            Vec2 size = child.WantedSize(width - padding.Size().x, false);
            run.Add(size.x, 0, spacing);
            height = std::max(height, size.y);
        });
    return Vec2{run.length, height} + padding.Size();
}

void Row::Describe(Fields& f)
{
    LayoutGroup::Describe(f);
    f.AddAll(NAMED(spacing, fill));
}

void Column::Arrange()
{
    Vec2 room = Rect().Size() - padding.Size();
    Run run;
    ForEachPlaced([&](RectTransform& child) { run.Add(child.WantedSize(room.x, fill).y, child.Grow(), spacing); });
    float left = std::max(0.0f, room.y - run.length);
    // With y up, align.min.y is 1 at the top, so 200 to spare at 0.5 puts the first child 100
    // lower.
    float top = padding.bottom + room.y - (run.growth > 0 ? 0 : (room.y - run.length) * (1 - align.min.y));
    ForEachPlaced(
        [&](RectTransform& child)
        {
            Vec2 size = child.WantedSize(room.x, fill);
            if (run.growth > 0)
                size.y += left * child.Grow() / run.growth;
            child.PutInto({{padding.left + (room.x - size.x) * align.min.x, top - size.y}, size});
            top -= size.y + spacing;
        });
}

Vec2 Column::ContentSize(float width) const
{
    Run run;
    float widest = 0;
    ForEachPlaced(
        [&](RectTransform& child)
        {
            Vec2 size = child.WantedSize(width - padding.Size().x, fill);
            run.Add(size.y, 0, spacing);
            widest = std::max(widest, size.x);
        });
    return Vec2{widest, run.length} + padding.Size();
}

void Column::Describe(Fields& f)
{
    LayoutGroup::Describe(f);
    f.AddAll(NAMED(spacing, fill));
}

int Grid::Count() const
{
    int count = 0;
    ForEachPlaced([&](RectTransform&) { count++; });
    return count;
}

int Grid::ColumnsIn(float width) const
{
    if (columns > 0)
        return columns;
    // n columns have n - 1 gaps, hence the extra spacing: (320 + 10) / 110 gives 3 cells of 100.
    // The 0.01 keeps a rounding error from costing a column.
    return std::max(1, int((width - padding.Size().x + spacing.x + 0.01f) / std::max(1.0f, cell.x + spacing.x)));
}

void Grid::Arrange()
{
    Vec2 size = Rect().Size(), room = size - padding.Size();
    int count = Count(), across = ColumnsIn(size.x), rows = (count + across - 1) / across;
    Vec2 step = cell + spacing;
    Vec2 taken = Vec2{float(std::min(across, count)), float(rows)} * step - spacing;
    Vec2 corner{padding.left + (room.x - taken.x) * align.min.x,
                size.y - padding.top - (room.y - taken.y) * (1 - align.min.y)};
    // The last row may be shorter than the others, and is aligned by itself.
    float lastRowShift = float(std::min(across, count) - (count - 1) % across - 1) * step.x * align.min.x;
    int i = 0;
    ForEachPlaced(
        [&](RectTransform& child)
        {
            // Seven children in three columns leave one in the last row, two steps short; centred,
            // it moves by one step.
            float shift = i / across == rows - 1 ? lastRowShift : 0;
            child.PutInto(
                {{corner.x + float(i % across) * step.x + shift, corner.y - float(i / across) * step.y - cell.y},
                 cell});
            i++;
        });
}

Vec2 Grid::ContentSize(float width) const
{
    int count = Count();
    // Without children `across` would be 0, and the division below would fail.
    if (!count)
        return padding.Size();
    // Fewer children than columns claim just their own cells: two in a grid of five are two cells
    // wide.
    int across = std::min(count, ColumnsIn(width));
    Vec2 cells{float(across), float((count + across - 1) / across)};
    return cells * (cell + spacing) - spacing + padding.Size();
}

void Grid::Describe(Fields& f)
{
    LayoutGroup::Describe(f);
    f.AddAll(NAMED(cell, spacing, columns));
}
