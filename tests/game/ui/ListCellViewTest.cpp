/*
 * Shows a list of numbers through reusable rows of three cells and checks what is visible, clicked
 * and kept. Small subclasses give the list templates concrete types for int, and they must be
 * registered by name before the templates that mention them are used. Data enters through the
 * container's Init or Reload, passes through the rows to the cells, and a click brings the cell's
 * number back to the callback.
 */
#include "game/ui/ListCellView.h"
#include "engine/interface/Button.h"
#include "engine/objects/Registry.h"

#include "tests/Play.h"

namespace
{
class Jar : public ListCellView<int>
{
public:
    void Init(const int& data, OnClick onClick) override
    {
        ListCellView::Init(data, onClick);
        auto& button = *Object().Get<Button>();
        // A cell is initialised again whenever its row is used for other data. Without clearing,
        // one tap would also call the handlers of earlier uses.
        button.tapped.Clear();
        button.tapped.Add([this, onClick] { onClick(ownerData); });
    }
    // Switches off the spare cells of a row that is not full, which also keeps them out of the
    // searches below.
    void SetVisibility(bool isVisible) override { Object().SetActive(isVisible); }
    int Number() const { return ownerData; }
};
class JarRow : public ListCellViewsRow<int>
{
};
class Jars : public ListCellViewsContainer<int>
{
};
}

TEST(ListCellViews, ShowThingsInRowsThatAreUsedAgain)
{
    Components::Register<Jar>("Jar");
    Components::Register<JarRow>("JarRow");
    Components::Register<Jars>("Jars");
    Play play;
    Templates::Add(R"(
object jar
    Rect size=(100, 100)
    Image
    Button
    Jar
object jar_row
    Rect
    JarRow
    Row
    use jar
    use jar
    use jar
)");
    play.Add(R"(
object screen
    Canvas
    object list
        Rect size=(300, 190)
        ListView
        Jars itemsContainerScroller=self rowTemplate=jar_row
)");
    auto& jars = play.Get<Jars>();
    auto shown = [&]
    {
        std::string numbers;
        for (auto* jar : play.Find("list").GetAllInChildren<Jar>())
            numbers += std::to_string(jar->Number()) + " ";
        return numbers;
    };
    int clicked = 0;
    jars.Init({1, 2, 3, 4, 5, 6, 7}, [&](int number) { clicked = number; });
    play.Frames(2);
    // The view is 190 high and a row 100, so it reaches the first two rows and the 7 in the third
    // has no cell yet.
    EXPECT_EQ(shown(), "1 2 3 4 5 6 ");
    // The list is centred at (960, 540), so its top is at 635 and the second row spans 535 to 435.
    // A click at 490 in the middle column hits the 5.
    play.Click({960, 540 - 50});
    EXPECT_EQ(clicked, 5);

    // The index counts rows, not numbers: row 1 starts at 100. Three rows are 300 high, so the
    // view can scroll up to 110 and this place is within reach.
    jars.JumpToDataIndex(1);
    play.Seconds(0.5f);
    EXPECT_EQ(jars.GetScrollPosition(), 100);
    ASSERT_TRUE(jars.GetCellView(2));
    EXPECT_EQ(jars.GetCellView(2)->Object().GetAllInChildren<Jar>().size(), 1u) << "the last row is not full";
    jars.Reload({11, 12, 13, 14, 15, 16, 17});
    play.Frames(2);
    // Reload keeps the place, where a jump back to the top would give 0.
    EXPECT_EQ(jars.GetScrollPosition(), 100);
    jars.Init({}, {});
    play.Frames(2);
    EXPECT_EQ(shown(), "");
    Templates::Reload();
}
