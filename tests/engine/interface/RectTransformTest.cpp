/*
 * Tests where rectangles of the interface end up: by their anchors, after changes made by code,
 * and inside rows, columns and grids. Screens are written as content and made on a display of 1920
 * x 1080, so canvas units equal pixels. Results are read as boxes in text form, measured from the
 * lower left, and can be worked out by hand from the content.
 */
#include "engine/content/Templates.h"
#include "engine/drawing/Graphics.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/objects/Registry.h"

#include "tests/Common.h"

namespace
{
// Content with a size of its own, such as a text.
class Filling : public Element
{
public:
    Vec2 size;
    Vec2 ContentSize(float width) const override
    {
        // Too wide a content is broken like a text: 300 x 20 in a width of 180 needs ceil(300 /
        // 180) = 2 lines and becomes 180 x 40.
        return size.x <= width ? size : Vec2{width, size.y * std::ceil(size.x / width)};
    }
    FIELDS_OF(Element, size)
};

struct RectTransformTest : testing::Test
{
    RectTransformTest()
    {
        // Content finds components by these names, so they must be registered before a test makes
        // its screen.
        Components::Register<RectTransform>("Rect");
        Components::Register<Canvas>("Canvas");
        Components::Register<Row>("Row");
        Components::Register<Column>("Column");
        Components::Register<Grid>("Grid");
        Components::Register<Filling>("Filling");
        Graphics::Resize({1920, 1080});
    }
    ~RectTransformTest() override { World::Clear(); }

    // Boxes as "x y width height", from the lower left of the screen.
    std::string BoxOf(std::string_view name)
    {
        // The box is up to date when asked for: tests read it right after a change, without laying
        // out first.
        Box box = World::FindObject(name)->Get<RectTransform>()->WorldBox();
        return fmt::format("{:.0f} {:.0f} {:.0f} {:.0f}", box.min.x, box.min.y, box.size.x, box.size.y);
    }
};

TEST_F(RectTransformTest, HangsOnItsAnchors)
{
    Templates::InstantiateText(R"(
object screen
    Canvas
    object window
        Rect size=(1600, 920)
        object close
            Rect anchor=TopRight place=(-12, -12) size=(88, 88)
        object list
            Rect insets=(48, 64, 40, 100)
        object head
            Rect anchor=FillTop insets=(10, 0, 10, 0) place=(0, -20) size=(0, 50)
    object corner at=(32, 32)
        Rect anchor=BottomLeft size=(100, 50)
)");
    EXPECT_EQ(BoxOf("screen"), "0 0 1920 1080");
    EXPECT_EQ(BoxOf("window"), "160 80 1600 920");
    // The upper right corner of the window is (1760, 1000), and the same corner of the button
    // hangs 12 inside it: 1760 - 12 - 88 = 1660.
    EXPECT_EQ(BoxOf("close"), "1660 900 88 88");
    // Insets are left, top, right, bottom: x is 160 + 48, y is 80 + 100, and the size is 1600 - 48
    // - 40 by 920 - 64 - 100.
    EXPECT_EQ(BoxOf("list"), "208 180 1512 756");
    // Its width follows the window, less the insets, while its height is its own: the top lies at
    // 1000 - 20 and the bottom 50 lower.
    EXPECT_EQ(BoxOf("head"), "170 930 1580 50");
    EXPECT_EQ(BoxOf("corner"), "32 32 100 50");
    EXPECT_EQ(World::FindObject("corner")->Position(), (Vec2{32, 32}));

    Graphics::Resize({2400, 1080});
    Interface::LayOut();
    EXPECT_EQ(World::FindObject("window")->Position(), (Vec2{1200, 540}));
    EXPECT_EQ(BoxOf("corner"), "32 32 100 50");
}

TEST_F(RectTransformTest, KeepsWhatCodeDoesToIt)
{
    auto& screen = Templates::InstantiateText(R"(
object screen
    Canvas
    object left
        Rect anchor=BottomLeft size=(400, 400)
        object thing
            Rect anchor=TopRight size=(10, 10)
    object right
        Rect anchor=BottomRight size=(600, 600)
)");
    auto& thing = *screen.Find("thing");
    auto& rect = *thing.Get<RectTransform>();
    thing.SetPosition({100, 100});
    screen.Find("left")->Get<RectTransform>()->SetSize({500, 500});
    // The position is translated into a place relative to the anchor at (400, 400). When the
    // parent grows, the anchor moves to (500, 500) and takes the object along.
    EXPECT_EQ(rect.Place(), (Vec2{-300, -300}));
    EXPECT_EQ(thing.Position(), (Vec2{200, 200}));

    thing.SetParent(screen.Find("right"));  // keeps its place on the screen
    Interface::LayOut();
    EXPECT_EQ(thing.Position(), (Vec2{200, 200}));
    thing.SetParent(screen.Find("left"), false);  // keeps its place relative to the anchor
    // Under the right parent, whose corner is (1920, 600), the place had become (-1720, -400). It
    // is now kept and counted from (500, 500).
    EXPECT_EQ(thing.Position(), (Vec2{500 - 1720 + 0.0f, 500 - 400}));
    rect.SetPlace({-5, -5});
    EXPECT_EQ(thing.Position(), (Vec2{495, 495}));
}

TEST_F(RectTransformTest, GroupsPlaceWhatIsShown)
{
    auto& screen = Templates::InstantiateText(R"(
object screen
    Canvas
    object bar
        Rect anchor=BottomLeft size=(500, 60)
        Row spacing=10 padding=(20, 5) align=Left
        object a
            Rect size=(50, 50)
        object b
            Rect size=(50, 30)
        object c
            Rect size=(50, 50) grow=1
    object text
        Rect anchor=TopLeft size=(200, 0) fit=Height
        Column spacing=4 padding=10 fill=true
        object long
            Rect fit=Height
            Filling size=(300, 20)
        object short
            Rect fit=Height
            Filling size=(100, 20)
    object cells
        Rect anchor=TopRight size=(330, 0) fit=Height
        Grid cell=(100, 40) spacing=(10, 10)
        object 1
            Rect
        object 2
            Rect
        object 3
            Rect
        object 4
            Rect
)");
    EXPECT_EQ(BoxOf("a"), "20 5 50 50");
    EXPECT_EQ(BoxOf("b"), "80 15 50 30");
    // Growing takes all that is left: 500 - 20 of padding - 140 = 340.
    EXPECT_EQ(BoxOf("c"), "140 5 340 50");
    // The height follows the content: 10 + 40 + 4 + 20 + 10 = 84, with the long text broken into
    // two lines at a width of 180. The top stays at 1080.
    EXPECT_EQ(BoxOf("text"), "0 996 200 84");
    EXPECT_EQ(BoxOf("long"), "10 1030 180 40");
    EXPECT_EQ(BoxOf("short"), "10 1006 180 20");
    // Three cells and their gaps take 320 of 330, so the fourth begins a second row: 40 + 10 + 40
    // = 90.
    EXPECT_EQ(BoxOf("cells"), "1590 990 330 90");
    EXPECT_EQ(BoxOf("4"), "1590 990 100 40");

    screen.Find("a")->SetActive(false);
    screen.Find("long")->SetActive(false);
    screen.Find("4")->SetAsFirstSibling();
    // Hidden children take no room and leave no gap: b moves to the padding's edge, and the column
    // shrinks to 10 + 20 + 10.
    EXPECT_EQ(BoxOf("b"), "20 15 50 30");
    EXPECT_EQ(BoxOf("text"), "0 1040 200 40");
    // With 4 in front, 3 is the last and gets the second row.
    EXPECT_EQ(BoxOf("3"), "1590 990 100 40");
    screen.Find("3")->Destroy();
    // The destroyed cell leaves at the end of the frame; the three others then fit into one row.
    World::RunEndOfFrame();
    EXPECT_EQ(BoxOf("cells"), "1590 1040 330 40");
}
}
