/*
 * Tests a container that stacks windows, from opening and hiding to taps beside them and cleaning
 * up, and a container that shows sheets in turn. The test windows and sheets write a sign and
 * their name into a shared log: + for initialising, - for cleaning up, ! for entered, ^ for on top
 * again, and > and < for sheets that come and go. Push and Pop start work that goes on over the
 * following frames, so the tests forget the returned task, let time pass and then look at the log
 * or the stack.
 */
#include "tests/Play.h"

#include "engine/interface/Button.h"
#include "engine/interface/Windows.h"
#include "engine/objects/Registry.h"

namespace
{
std::string s_log;
std::string Take()
{
    return std::exchange(s_log, {});
}

struct Greeting : WindowData
{
    std::string text;
    explicit Greeting(std::string t) : text(std::move(t)) {}
};

// Writes down what the container does with the window.
class Diary : public Window
{
public:
    int32_t openingTime = 0;  // milliseconds
    bool fails = false;

    Task<> InitializeInternal(std::shared_ptr<WindowData> data) override
    {
        // This is null when the data is null or of another kind, and then the name is logged
        // without a text.
        auto greeting = std::dynamic_pointer_cast<Greeting>(data);
        s_log += "+" + Object().Name() + (greeting ? "(" + greeting->text + ")" : "") + " ";
        // The + is logged before the wait, so a window that is still opening shows in the log too.
        if (openingTime > 0)
            co_await DelayUnscaled(openingTime, Life());
        if (fails)
            throw std::runtime_error("out of ink");
    }
    Task<> CleanupInternal() override
    {
        s_log += "-" + Object().Name() + " ";
        return {};
    }
    void OnEntered() override { s_log += "!" + Object().Name() + " "; }
    void OnTopAgain() override { s_log += "^" + Object().Name() + " "; }

    void Describe(Fields& f) override
    {
        // The base has to describe its fields as well, because the templates set closesByBackdrop
        // and hidesOthers on a Diary.
        Window::Describe(f);
        f.AddAll(NAMED(openingTime, fails));
    }
};

class Page : public TabSheet
{
public:
    Task<> Initialize(Arguments) override { return s_log += "+" + Object().Name() + " ", Task<>(); }
    Task<> Cleanup() override { return s_log += "-" + Object().Name() + " ", Task<>(); }
    void WillEnter() override { s_log += ">" + Object().Name() + " "; }
    void DidExit() override { s_log += "<" + Object().Name() + " "; }
};

// Registers the components before it returns the text that names them. The fixture calls it for
// the argument of Play, so both are known when the scene is read.
const char* SceneText()
{
    Components::Register<Diary>("Diary");
    Components::Register<Page>("Page");
    return R"(
object interface
    Canvas
    object windows
        Rect anchor=Fill
        WindowContainer backdrop=veil
        object ground
            Rect anchor=Fill
            Diary
)";
}

// The order of the members matters: windows refers into the scene that play builds. Both exist
// before the constructor's body adds the templates, so these are there when a test makes its first
// Push.
struct WindowsTest : testing::Test
{
    WindowsTest()
    {
        Templates::Add(R"(
object veil
    Rect anchor=Fill
    Image color=#000000
    Backdrop
object first
    Rect size=(800, 600)
    Diary
    Image
object second
    Rect size=(400, 300)
    Diary
    Image
object form
    Rect size=(1600, 1000)
    Diary
    Image
    object corner
        Rect anchor=TopRight size=(80, 80)
        Image
        Button
    object middle
        Rect size=(200, 80)
        Image
        Button
object stubborn
    Rect size=(400, 300)
    Diary closesByBackdrop=false
    Image
object broad
    Rect size=(700, 500)
    Diary hidesOthers=true
    Image
object slow
    Rect size=(400, 300)
    Diary openingTime=500
object broken
    Rect size=(400, 300)
    Diary openingTime=50 fails=true
object left
    Rect
    Page
object right
    Rect
    Page
)");
        // The log outlives a test, so whatever the one before left in it has to go.
        s_log.clear();
    }
    ~WindowsTest() override { Templates::Reload(); }

    Play play{SceneText()};
    WindowContainer& windows = play.Get<WindowContainer>();
};

TEST_F(WindowsTest, StackAndTellThoseBelow)
{
    windows.Preload(nullptr).Forget();
    windows.Push({.key = "first"}, std::make_shared<Greeting>("hello")).Forget();
    // Push itself has not initialised the window yet; that comes in the frames that follow.
    EXPECT_EQ(Take(), "+ground ");
    play.Seconds(0.4f);
    EXPECT_EQ(Take(), "+first(hello) !first ");
    windows.Push({.key = "second", .playAnimation = false}, nullptr).Forget();
    play.Frames();
    EXPECT_EQ(Take(), "+second !second ");
    EXPECT_EQ(windows.Count(), 3u);
    EXPECT_EQ(windows.Top()->Object().Name(), "second");

    windows.Pop(true).Forget();
    play.Frames(2);
    EXPECT_EQ(Take(), "");
    // While it closes, the window is still the top one but takes no input. The one below is told
    // after the cleanup.
    EXPECT_FALSE(windows.Top()->interactable);
    play.Seconds(0.3f);
    EXPECT_EQ(Take(), "-second ^first ");
    EXPECT_EQ(windows.Object().Find("second"), nullptr);
    EXPECT_EQ(windows.Top()->Object().Name(), "first");
}

TEST_F(WindowsTest, OneCanHideThoseBelow)
{
    windows.Push({.key = "first"}, nullptr).Forget();
    play.Seconds(0.4f);
    windows.Push({.key = "broad"}, nullptr).Forget();
    play.Seconds(0.4f);
    windows.Push({.key = "second"}, nullptr).Forget();
    play.Seconds(0.4f);
    std::string shares;
    for (int i = 0; i < 3; i++)
    {
        for (auto* window : windows.Windows())
            shares += fmt::format("{} ", window->Opacity());
        windows.Pop(true).Forget();
        play.Seconds(0.3f);
        shares += "| ";
    }
    // Each group lists the windows from the bottom up. While broad is there, it hides first, but
    // second hides nobody.
    EXPECT_EQ(shares, "0 1 1 | 0 1 | 1 | ");
}

// Through a half transparent window the text behind it would show.
TEST_F(WindowsTest, OneIsSolidOrNotThereAtAll)
{
    windows.Push({.key = "first"}, nullptr).Forget();
    play.Seconds(0.4f);
    windows.Push({.key = "second"}, nullptr).Forget();
    for (int frame = 0; frame < 60; frame++)
    {
        if (frame == 30)
            windows.Pop(true).Forget();
        // The first 30 frames cover the opening and the rest the closing, after which first is the
        // top one again.
        float share = windows.Top()->Opacity();
        EXPECT_TRUE(share < 0.02f || share == 1) << share << " in frame " << frame;
        play.Frames();
    }
}

TEST_F(WindowsTest, ATapBesideAWindowClosesItUnlessItStays)
{
    windows.Push({.key = "first", .playAnimation = false}, nullptr).Forget();
    play.Frames(2);
    play.Click({100, 100});  // still counts as the second press of a double click
    play.Seconds(0.5f);
    // The centre lies on the window itself, so this tap must not close it.
    play.Click({960, 540});
    play.Seconds(0.3f);
    EXPECT_EQ(windows.Count(), 1u);
    play.Click({100, 100});
    play.Seconds(0.3f);
    EXPECT_EQ(windows.Count(), 0u);

    windows.Push({.key = "stubborn", .playAnimation = false}, nullptr).Forget();
    play.Seconds(0.6f);
    play.Click({100, 100});
    play.Seconds(0.3f);
    EXPECT_EQ(windows.Count(), 1u);
}

// A press counts for the button that lay under the finger, though the growing window moves the button away. The button
// answers when the window has its full size.
TEST_F(WindowsTest, APressCountsWhileTheyGrow)
{
    int heard = 0;
    auto open = [&]
    {
        windows.Push({"form"}, {}).Forget();
        // The window appears some frames after Push, and its buttons can't be looked up before
        // that.
        ASSERT_TRUE(play.Until([&] { return windows.Top() && windows.Top()->IsGrowing(); }));
        // A tap adds 1 if the window takes input by then and 100 if it comes too early. Both
        // buttons add to the same number, so the expected 1 means a single tap at the right time.
        for (auto* button : {"corner", "middle"})
            play.Get<Button>(button).tapped.Add([&] { heard += windows.Top()->interactable ? 1 : 100; });
    };
    for (int frame = 0; frame < 14; frame++)
        for (int held : {1, 4, 9})
        {
            open();
            play.Frames(frame);
            // The centre is taken in the frame of the press, since the button moves while the
            // window grows. The release comes at the same point, wherever the button is by then.
            Input::Push({Input::Event::Type::Down, play.Get<Button>("corner").Rect().WorldBox().Centre()});
            play.Frames(held);
            Input::Push({Input::Event::Type::Up, Input::Pointer()});
            play.Seconds(0.3f);
            EXPECT_EQ(std::exchange(heard, 0), 1) << "pressed in frame " << frame << " for " << held;
            windows.Pop(false).Forget();
            play.Seconds(0.5f);
        }
}

TEST_F(WindowsTest, ADoubleClickIsForWhatOpenedThem)
{
    for (bool isAnimated : {true, false})
        for (int pause = 8; pause <= 24; pause += 4)  // frames
        {
            int heard = 0;
            // The first click falls on the ground and stands for the one that opens the form. The
            // second, 8 to 24 frames later, hits a button that has just appeared and must not
            // count. Half a second after that, a click does.
            play.Click("ground");
            windows.Push({.key = "form", .playAnimation = isAnimated}, {}).Forget();
            play.Frames(pause);
            play.Get<Button>("middle").tapped.Add([&] { heard++; });
            play.Click("middle");
            play.Seconds(0.5f);
            EXPECT_EQ(heard, 0) << pause << isAnimated;
            play.Click("middle");
            EXPECT_EQ(heard, 1);
            // The window has to be gone before the next round, as its listener refers to this
            // round's counter and its button is found by name.
            windows.Pop(false).Forget();
            play.Seconds(0.5f);
        }
}

TEST_F(WindowsTest, EachIsCleanedUpOnceHoweverItEnds)
{
    windows.Push({.key = "broken"}, nullptr).Forget();
    play.Seconds(0.3f);
    // The window failed before it was entered, so there is no "!", but it is still cleaned up and
    // its veil goes with it.
    EXPECT_EQ(Take(), "+broken -broken ");
    EXPECT_EQ(windows.Count(), 0u);
    EXPECT_EQ(windows.Object().Find("veil"), nullptr);
    EXPECT_THAT(play.TakeErrors(), testing::ElementsAre(testing::HasSubstr("out of ink")));

    // One window is still opening, and another one is destroyed without its container.
    windows.Push({.key = "first", .playAnimation = false}, nullptr).Forget();
    play.Frames(2);
    windows.Push({.key = "second", .playAnimation = false}, nullptr).Forget();
    play.Frames(2);
    windows.Object().Find("second")->Destroy();
    play.Frames();
    windows.Push({.key = "slow"}, nullptr).Forget();
    play.Frames(3);
    // There is no "^first" here, although second has gone from above it.
    EXPECT_EQ(Take(), "+first !first +second !second -second +slow ");
    // The windows are cleaned up from the top down, and slow is still in its wait of 500 ms. A
    // second later nothing has been added, so its opening did not go on.
    windows.Cleanup();
    EXPECT_EQ(Take(), "-slow -first ");
    play.Seconds(1);
    EXPECT_EQ(Take(), "");

    windows.Push({.key = "first", .playAnimation = false}, nullptr).Forget();
    windows.Push({.key = "slow"}, nullptr).Forget();
    play.Frames(3);
    Take();
    // Replacing the scene has to clean up in the same order without a call to Cleanup.
    World::Replace(std::make_unique<Scene>(), nullptr);
    play.Frames();
    EXPECT_EQ(Take(), "-slow -first ");
}

TEST_F(WindowsTest, QuittingLeavesThemAsTheyAre)
{
    windows.Push({.key = "first"}, nullptr).Forget();
    play.Frames(3);
    Take();
    Application::Quit();
    Application::Clear();
    EXPECT_EQ(Take(), "");
}

TEST_F(WindowsTest, SheetsAreInitialisedOnceAndShownInTurn)
{
    auto& holder = play.Add("object sheets\n    Rect anchor=Fill\n    SheetContainer\n", &play.Find("interface"));
    auto& sheets = *holder.Get<SheetContainer>();
    sheets.Register("left", {}).Forget();
    sheets.Register("right", {}).Forget();
    play.Frames(2);
    EXPECT_EQ(sheets.ActiveSheet(), -1);
    sheets.Show(0);
    sheets.Show(0);
    sheets.Show(1);
    sheets.Show(0);
    // Both sheets are initialised when they are registered. The new sheet enters before the old
    // one exits, and showing the active sheet again does nothing.
    EXPECT_EQ(Take(), "+left +right >left >right <left >left <right ");
    EXPECT_TRUE(sheets.Sheet(0)->Object().IsActive() && !sheets.Sheet(1)->Object().IsActive());
    holder.Destroy();
    play.Frames();
    // The sheet that isn't shown is cleaned up as well.
    EXPECT_EQ(Take(), "-left -right ");
}
}
