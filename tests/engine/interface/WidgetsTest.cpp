/*
 * Checks how presses find their element and what buttons, toggles, input fields and drop-downs
 * make of them. Where the order of calls matters, listeners and handlers append words to one
 * shared log. Take() returns the log and empties it, so an expected text shows what happened since
 * the last look. The clicked points follow from the sizes in the screen texts, with (960, 540) as
 * the centre.
 */
#include "tests/Play.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/DropDown.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Toggle.h"
#include "engine/objects/Registry.h"

namespace
{
std::string s_log;
std::string Take()
{
    return std::exchange(s_log, {});
}

// Writes down what the pointer does to the element.
class Feeler : public Element, public PressHandler, public TapHandler, public DragHandler
{
public:
    void OnPress(PointerEvent&) override { s_log += "press "; }
    void OnRelease(PointerEvent&) override { s_log += "release "; }
    void OnTap(PointerEvent&) override { s_log += "tap "; }
    void OnDragBegin(PointerEvent&) override { s_log += "begin "; }
    void OnDrag(PointerEvent& event) override { s_log += fmt::format("{:.0f} ", event.position.x); }
    void OnDragEnd(PointerEvent&) override { s_log += "end "; }
};

void Listen(Play& play, std::string name)
{
    // The name is captured by value, because the listener outlives this call.
    play.Get<Button>(name).tapped.Add([name] { s_log += name + " "; });
}

using Type = Input::Event::Type;

TEST(Pointer, PressesGoToTheTopmostAndUpToWhoHandlesThem)
{
    Play play(R"(
object screen
    Canvas
    object below
        Rect size=(600, 600)
        Image
        Button
    object above
        Rect size=(400, 400)
        Image
        Button
        object icon
            Rect size=(100, 100)
            Image
        object text
            Rect anchor=Top size=(100, 100)
            Label text=hello
    object glass
        Rect anchor=Fill
        Image catchesPresses=false
)");
    Listen(play, "below");
    Listen(play, "above");
    // The object above covers x 760 to 1160 and y 340 to 740. The first two points hit its icon
    // and its label, which handle no taps, so the tap goes up to their parent's button. At (700,
    // 540) the image of below is the topmost that catches presses, and at (100, 100) there is just
    // the glass, which catches none.
    const std::pair<Vec2, const char*> CASES[] = {
        {{960, 540}, "above "}, {{960, 700}, "above "}, {{700, 540}, "below "}, {{100, 100}, ""}};
    for (auto& [point, heard] : CASES)
    {
        play.Click(point);
        EXPECT_EQ(Take(), heard) << point.x << ", " << point.y;
    }
    // These are the images of icon, above and below. The glass isn't counted.
    EXPECT_EQ(Interface::ElementsAt({960, 540}).size(), 3u);
    EXPECT_EQ(Interface::ElementsAt({100, 100}).size(), 0u);

    auto& group = play.Find("above").Add<CanvasGroup>();
    // A group that isn't interactable still keeps the press from the button beneath it. It lets
    // the press through once blocksPresses is off too.
    group.interactable = false;
    play.Click({960, 540});
    EXPECT_EQ(Take(), "");
    group.blocksPresses = false;
    play.Click({960, 540});
    EXPECT_EQ(Take(), "below ");

    // A press here with its release elsewhere is no tap. Press and release within one frame are one.
    Input::Push({Type::Down, {700, 540}});
    Input::Push({Type::Up, {100, 540}});
    play.Frames();
    EXPECT_EQ(Take(), "");
    Input::Push({Type::Down, {700, 540}});
    Input::Push({Type::Up, {700, 540}});
    play.Frames();
    EXPECT_EQ(Take(), "below ");
}

TEST(Pointer, ThePressedOneKeepsDragAndRelease)
{
    Components::Register<Feeler>("Feeler");
    Play play(R"(
object screen
    Canvas
    object stick
        Rect size=(200, 200)
        Image
        Feeler
)");
    play.Click({960, 540});
    EXPECT_EQ(Take(), "press release tap ");
    // Two frames split the way of -1060 into steps of 530, from 960 to 430 and to -100. Both
    // points lie outside the stick, yet it still gets the drag and the release. A drag ends
    // without a tap.
    play.Drag({960, 540}, {-100, 540}, 2 / 60.0f);
    EXPECT_EQ(Take(), "press begin 430 -100 release end ");

    Input::Push({Type::Down, {960, 540}});
    Input::Push({Type::Move, {1000, 540}});
    play.Frames();
    Take();
    // Switching the pressed element off has to end its press and its drag, so that the later Up
    // finds nobody to tell.
    play.Find("stick").SetActive(false);
    play.Frames();
    EXPECT_EQ(Take(), "release end ");
    Input::Push({Type::Up, {1000, 540}});
    play.Frames();
    EXPECT_EQ(Take(), "");
}

TEST(Button, TellsAllWhoListenedWhenTheTapCame)
{
    Play play(R"(
object screen
    Canvas
    object ok
        Rect size=(200, 100)
        Image
        Button
)");
    auto& button = play.Get<Button>("ok");
    button.tapped.Add(
        [&]
        {
            // This listener changes the list it is being called from and destroys the button. The
            // tap must still reach those who listened when it came, so "second" is heard and
            // "late" isn't.
            s_log += "first ";
            button.tapped.Clear();
            button.tapped.Add([] { s_log += "late "; });
            button.Object().Destroy();
        });
    button.tapped.Add([] { s_log += "second "; });
    button.SetInteractable(false);
    play.Click({960, 540});
    EXPECT_EQ(Take(), "");
    button.SetInteractable(true);
    play.Click({960, 540});
    EXPECT_EQ(Take(), "first second ");
}

TEST(Button, AnErrorOfItsListenersIsLogged)
{
    Play play("object screen\n    Canvas\n    Button\n");
    play.Get<Canvas>().Object().Add<Image>();
    play.Get<Button>().tapped.Add([] { throw std::runtime_error("no such price"); });
    play.Click({960, 540});
    // The exception must not come out of Click but end up as exactly one logged error.
    EXPECT_THAT(play.TakeErrors(), testing::ElementsAre(testing::HasSubstr("no such price")));
}

TEST(Toggle, OneOfAGroupIsOn)
{
    Play play(R"(
object screen
    Canvas
    object tabs
        Rect size=(400, 100)
        ToggleGroup
        Row
        object a
            Rect size=(200, 100)
            Image
            Toggle isOn=true shownOn=mark
            object mark
                Rect
        object b
            Rect size=(200, 100)
            Image
            Toggle
)");
    // The row puts a at x 760 to 960 and b at 960 to 1160, so a click at (1060, 540) hits the
    // middle of b. The toggle that goes off is told before the one that goes on.
    for (std::string name : {"a", "b"})
        play.Get<Toggle>(name).changed.Add([name](bool on) { s_log += name + (on ? "+ " : "- "); });
    EXPECT_TRUE(play.Find("mark").IsActive());
    play.Click({1060, 540});
    EXPECT_EQ(Take(), "a- b+ ");
    EXPECT_FALSE(play.Find("mark").IsActive());
    // The one that is on can be turned off neither by a tap nor by code, since the group would
    // then have none on.
    play.Click({1060, 540});
    play.Get<Toggle>("b").SetOn(false);
    EXPECT_EQ(Take(), "");
    play.Get<Toggle>("a").SetOn(true);
    EXPECT_EQ(Take(), "b- a+ ");
}

TEST(Toggle, AGroupKeepsItsRuleBeforeItIsShown)
{
    Play play("object page off\n    ToggleGroup\n"
              "    object a\n        Toggle isOn=true\n    object b\n        Toggle\n");
    // The page is still off here, and a is on by its text. Showing the page must not bring a back.
    play.Get<Toggle>("b").SetOn(true);
    play.Find("page").SetActive(true);
    EXPECT_FALSE(play.Get<Toggle>("a").IsOn());
    EXPECT_TRUE(play.Get<Toggle>("b").IsOn());
}

TEST(InputField, IsTypedIntoWhileItHasTheFocus)
{
    Play play(R"(
object screen
    Canvas
    object field
        Rect size=(400, 60)
        Image
        InputField label=text hint=hint limit=6
        object text
            Rect anchor=Fill
            Label
        object hint
            Rect anchor=Fill
            Label text=name
)");
    auto& field = play.Get<InputField>("field");
    // Without the focus, typing goes nowhere, so the hint is still there after the click.
    play.Type("lost");
    play.Click({960, 540});
    EXPECT_TRUE(play.Find("hint").IsActive());
    // The limit of 6 counts letters, not bytes: the ü takes two bytes in UTF-8, and still the
    // whole name fits. The "!" would be the seventh letter and is dropped.
    play.Type("müller");
    play.Type("!");
    EXPECT_EQ(field.Text(), "müller");
    EXPECT_FALSE(play.Find("hint").IsActive());
    // The caret goes to the start and then behind the ü. Backspace removes the ü and Delete the l
    // that follows, which leaves "mler".
    for (Key key : {Key::Home, Key::Right, Key::Right, Key::Backspace, Key::Delete})
        play.Press(key);
    EXPECT_EQ(field.Text(), "mler");
    play.Type("u");
    EXPECT_EQ(play.Get<Label>("text").Text(), "muler");
    play.Click({765, 540});  // before the first letter
    play.Type(">");
    EXPECT_EQ(field.Text(), ">muler");
    // Typing replaces the selection, so the six letters already there don't keep the new ones out.
    // The "s" then follows at the caret.
    field.SelectAll();
    play.Type("map");
    play.Type("s");
    EXPECT_EQ(field.Text(), "maps");
    play.Click({100, 100});
    EXPECT_FALSE(field.IsFocused());
    play.Press(Key::Backspace);
    EXPECT_EQ(field.Text(), "maps");
}

TEST(DropDown, OpensAListAndTakesWhatIsPicked)
{
    Play play(R"(
object screen
    Canvas
    object language
        Rect size=(200, 60)
        Image
        DropDown options=(English, French, German) list=options row=option caption=chosen
        object chosen
            Rect anchor=Fill
            Label
)");
    // The options fill the screen, so a click beside the list lands on them and closes the menu.
    Templates::Add(R"(
object options
    Rect anchor=Fill
    Image color=#00000000
    Button
    object list
        Rect
        ListView
object option
    Rect
    ListRow
    Image
    Button
    Label
)");
    auto& menu = play.Get<DropDown>("language");
    menu.changed.Add([](int32_t index) { s_log += std::to_string(index) + " "; });
    EXPECT_EQ(play.Get<Label>("chosen").Text(), "English");
    play.Click({960, 540});
    ASSERT_TRUE(menu.IsOpen());
    // The field covers y 510 to 570 and the list hangs below it. Going down 64 for the first row
    // and 32 into the second one picks French.
    play.Click({960, 510 - 64 - 32});
    EXPECT_FALSE(menu.IsOpen());
    EXPECT_EQ(play.Get<Label>("chosen").Text(), "French");
    play.Click({960, 540});
    play.Click({300, 300});
    EXPECT_FALSE(menu.IsOpen());
    menu.SetIndex(2);
    // The pick and SetIndex are told to the listener, but closing the menu without a pick isn't.
    EXPECT_EQ(Take(), "1 2 ");
    Templates::Reload();
}
}
