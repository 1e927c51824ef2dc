/*
 * Tests how the WindowNavigator opens, stacks and closes windows and screens, also with the back
 * key, tutorial lessons, failing windows and changes of scene. The Windows fixture registers two
 * small component types, adds templates for them and builds the scene. A test then gives its
 * orders, often several without a wait between them, lets time pass and compares the open windows
 * with those whose callback has run. Time::Scale tells whether the game stands still behind what
 * is open.
 */
#include "game/ui/WindowNavigator.h"
#include "engine/objects/Registry.h"
#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/Modal.h"
#include "game/ui/ScreenInteractionBlocker.h"

#include "tests/Play.h"

namespace
{
// A window that fails in its own work when its template says so.
class Parcel : public AwaitableModal<>
{
public:
    bool isBroken = false;

    Task<> Initialize(std::shared_ptr<ModalData>) override
    {
        // The failure comes a frame later, out of a resumed task, and not directly out of the call
        // that starts the work.
        co_await NextFrame(Life());
        if (isBroken)
            throw std::runtime_error("the parcel is empty");
    }

    // Lets the template of parcel_broken set the field by name.
    FIELDS_OF(AwaitableModal, isBroken)
};

// Needs no behaviour of its own: cellar and heads_up are both made of it and differ only in their
// templates.
class Village : public Screen<>
{
};

struct Windows
{
    Play play;
    std::string closed;  // the names of windows whose callback has run

    Windows()
    {
        // Types and templates must be known before the scene is added, because the scene itself
        // contains a Village.
        Components::Register<Parcel>("Parcel");
        Components::Register<Village>("Village");
        Templates::Add(R"(
use ui_window parcel_small
    Parcel backButton=close
    use ui_button unwrap
use ui_window parcel_large
    Parcel backButton=close
    Rect size=(1400, 900)
use ui_window parcel_broken
    Parcel isBroken=true
object cellar
    Rect anchor=Fill
    Village
)");
        play.Add(SCENE);
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::DataLoaded});
        play.Frames(2);
    }
    ~Windows() { Templates::Reload(); }

    // Asks for a window and doesn't wait for it. The callback holds its own copy of the key, since
    // it runs long after this call has returned, and adds it to closed, which therefore lists the
    // windows in the order in which their callbacks ran.
    void Open(std::string key)
    {
        Navigator().LoadModal({key}, std::make_shared<ModalData>([this, key] { closed += key + " "; })).Forget();
    }
    // Names the open windows from the bottom to the top, each followed by a space; empty when none
    // is open.
    std::string Open() const
    {
        std::string names;
        for (auto* window : WindowContainer::Find("ModalsContainer")->Windows())
            names += window->Object().Name() + " ";
        return names;
    }
    void PressBack() { Messenger::Publish(GameStateChangedMessage{GameStateEventType::PressBackKey}); }
    static WindowNavigator& Navigator() { return WindowNavigator::Instance(); }

    // heads_up is there from the start and is the root screen. It isn't displayed full screen, so
    // time runs on behind it, while cellar stops time.
    static constexpr const char* SCENE = R"(
object interface
    Canvas
    use ui_windows windows
        WindowNavigator containersHolderTransformTopMost=TopMost
        object ScreensContainer
            object heads_up
                Rect anchor=Fill
                Village isPreloaded=true isDisplayedFullScreen=false
)";
};
}

TEST(WindowNavigator, DoesOneThingAfterTheOtherInTheOrderOfTheCalls)
{
    Windows game;
    EXPECT_EQ(Time::Scale(), 1) << "the heads-up screen stops nothing";
    game.Open("parcel_small");
    game.Open("parcel_small");  // ignored, as this window is already on top
    game.Open("parcel_large");
    game.play.Seconds(1);
    EXPECT_EQ(game.Open(), "parcel_small parcel_large ");
    EXPECT_EQ(Time::Scale(), 0);

    game.Navigator().PopAllModals();
    // Asked for right after the order to close everything, yet it must survive, because that order
    // covers only the windows requested before it.
    game.Open("parcel_small");
    game.play.Seconds(1);
    EXPECT_EQ(game.Open(), "parcel_small ");
    // Closing all goes from the top down, so the large window comes first.
    EXPECT_EQ(game.closed, "parcel_large parcel_small ");

    game.Navigator().LoadScreen({"cellar"}).Forget();
    game.play.Seconds(1);
    // Loading a screen has closed the window that was open.
    EXPECT_EQ(game.Open(), "");
    // A part of the name is enough: "cel" matches cellar.
    EXPECT_TRUE(game.Navigator().IsShowingOnlyScreen("cel"));
    EXPECT_EQ(Time::Scale(), 0);
    game.Navigator().PopToRootScreen().Forget();
    // By now only the root screen is left, so this order must change nothing.
    game.Navigator().PopScreen(true).Forget();
    game.play.Seconds(1);
    EXPECT_TRUE(game.Navigator().IsShowingOnlyScreen("heads_up")) << "the last screen stays";
    EXPECT_EQ(Time::Scale(), 1);
}

TEST(WindowNavigator, ClosesAWindowOnceHoweverOftenItIsAsked)
{
    Windows game;
    game.Open("parcel_small");
    game.Open("parcel_large");
    game.play.Seconds(1);
    auto& small = game.play.Get<Parcel>("parcel_small");
    auto& large = game.play.Get<Parcel>("parcel_large");
    bool isSmallGone = false;
    // The task gets what it needs as arguments and captures nothing. The references stay valid
    // because the windows' owner and isSmallGone live in the test's own scope.
    auto wait = [](Parcel& parcel, bool& isGone) -> Task<>
    {
        co_await parcel.WaitAsync();
        isGone = true;
    };
    wait(small, isSmallGone).Forget();

    small.Close(true);  // waits until the window above has closed
    game.play.Seconds(0.5f);
    EXPECT_EQ(game.Open(), "parcel_small parcel_large ");
    // Worked out once and before the first click, so that the second click hits the same spot
    // while the window is already closing.
    auto close = large.Object().Find("close")->Get<RectTransform>()->WorldBox().Centre();
    game.play.Click(close);
    game.play.Click(close);
    large.Close(true);
    large.Close(true);
    game.play.Frames(3);
    game.Open("parcel_large");
    game.play.Seconds(2);
    // Two clicks and two calls closed the large window once, so its name appears once. The small
    // window was told to close long ago, but it still waits, now for the new window above it.
    EXPECT_EQ(game.closed, "parcel_large ") << "the new one lies above the small one again";
    game.Navigator().PopTopmostModal();
    game.play.Seconds(1);
    // Taking the new large window away also ends the small one's wait, so a single order closes
    // both, the upper one first.
    EXPECT_EQ(game.closed, "parcel_large parcel_large parcel_small ");
    EXPECT_TRUE(isSmallGone);
    EXPECT_EQ(Time::Scale(), 1);
}

// While the light is on one button, the player can't press any other.
TEST(WindowNavigator, NobodyIsHeldByALesson)
{
    Windows game;
    game.Open("parcel_small");
    game.play.Seconds(1);
    auto& teacher = HardTutorialPanel::Instance();
    auto& unwrap = game.play.Get<Button>("unwrap");
    unwrap.SetInteractable(false);
    // The lesson points at a button that can't be pressed. It must hide instead of locking the
    // player in, but it isn't given up: it shows as soon as the button works again.
    teacher.FocusUntilPressed(unwrap);
    game.play.Seconds(1);
    EXPECT_FALSE(teacher.IsShowing()) << "nobody could press it";
    unwrap.SetInteractable(true);
    game.play.Seconds(1);
    EXPECT_TRUE(teacher.IsShowing());
    // Moves the button far off the screen, where it can be pressed no more than when it was
    // switched off.
    unwrap.Rect().SetPlace({0, 5000});
    game.play.Seconds(1);
    EXPECT_FALSE(teacher.IsShowing()) << "nor there";
}

TEST(WindowNavigator, TheBackKeyClosesWhatIsOnTopAndThenAsksToQuit)
{
    Windows game;
    game.Open("parcel_small");
    game.play.Frames(2);
    game.PressBack();  // ignored, as the window is still opening
    game.play.Seconds(1);
    EXPECT_EQ(game.Open(), "parcel_small ");
    auto& teacher = HardTutorialPanel::Instance();
    teacher.ShowDialog("Listen", "priest", "1001", true, true,
                       [&] { teacher.FocusUntilPressed(game.play.Get<Button>("unwrap")); });
    // Goes through both lessons in turn. The back key must leave the window open and bring up the
    // message that one can't go back; the click then ends the lesson. Ending the dialog starts the
    // one on unwrap through the callback above, and after that one the back key works again.
    for (auto* lesson : {"dialog", "unwrap"})
    {
        EXPECT_TRUE(teacher.IsShowing());
        game.PressBack();
        game.play.Seconds(0.7f);
        EXPECT_EQ(game.Open(), "parcel_small ");
        EXPECT_TRUE(game.play.Says(Localization::Text("Toast", "cant_back")));
        game.play.Click(lesson);
        game.play.Seconds(0.5f);
    }
    game.PressBack();
    game.play.Seconds(0.5f);
    EXPECT_EQ(game.Open(), "");

    game.Navigator().LoadScreen({"cellar"}).Forget();
    game.play.Seconds(1);
    game.PressBack();
    game.play.Seconds(0.5f);
    EXPECT_TRUE(game.Navigator().IsShowingOnlyScreen("heads_up"));
    // With no window open and only the root screen left, the key asks whether to quit. Answering
    // no lets the game run on; only yes ends it.
    game.PressBack();
    game.play.Seconds(0.5f);
    EXPECT_EQ(game.Open(), "prefab_modal_quit_game ");
    game.play.Click("no");
    game.play.Seconds(0.5f);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(Application::IsQuitting());
    game.PressBack();
    game.play.Seconds(0.5f);
    game.play.Click("yes");
    game.play.Frames(10);
    EXPECT_TRUE(Application::IsQuitting());
}

TEST(WindowNavigator, TheBackKeyOpensNothingBelowABlockedScreen)
{
    Windows game;
    int tapped = 0;
    auto block = ScreenInteractionBlocker::Instance().Block(0, [&] { tapped++; });
    // On the root screen this key would otherwise open the question about quitting. While the
    // screen is blocked it counts as a tap on the blocker instead, so the callback runs once and
    // nothing opens.
    game.PressBack();
    game.play.Seconds(0.5f);
    EXPECT_EQ(game.Open(), "");
    EXPECT_EQ(tapped, 1) << "it is as good as a finger";
}

TEST(WindowNavigator, AWindowThatFailsHoldsNothingUp)
{
    Windows game;
    game.Open("parcel_small");
    game.Open("parcel_broken");
    game.Open("no_such_window");
    game.Open("parcel_large");
    game.play.Seconds(1);
    // One error comes from the exception in parcel_broken, the other from the name that has no
    // template. Neither stops the large window, which was asked for after them.
    EXPECT_EQ(game.play.TakeErrors().size(), 2u);
    EXPECT_EQ(game.Open(), "parcel_small parcel_large ");
    // The broken window got as far as its own work, so its callback still runs; for the unknown
    // name there was never a window to close.
    EXPECT_EQ(game.closed, "parcel_broken ");
    game.Navigator().PopAllModals();
    game.play.Seconds(0.5f);
    EXPECT_EQ(Time::Scale(), 1);
}

TEST(WindowNavigator, LeavesNothingBehindWhenTheSceneChanges)
{
    Windows game;
    // The names alternate because a request for the window already on top is ignored.
    for (auto* key : {"parcel_small", "parcel_large", "parcel_small", "parcel_large"})
        game.Open(key);
    EXPECT_TRUE(game.play.Until([&] { return game.Open() == "parcel_small parcel_large parcel_small "; }));
    game.play.LoadScene("Gallery");  // while the last window is still opening
    game.play.Seconds(0.5f);
    // The three open windows each get their callback, here from the bottom up. The fourth was
    // still opening and gets none.
    EXPECT_EQ(game.closed, "parcel_small parcel_large parcel_small ");
    EXPECT_EQ(World::Find<Parcel>(true), nullptr);
    EXPECT_EQ(Time::Scale(), 1);
}

TEST(WindowNavigator, IgnoresTheBackKeyOnTheWayToAnotherScene)
{
    Windows game;
    game.play.Add("use transition_covers covers\n");
    auto loading = SceneManager::LoadSceneAsync("TutorialMap");
    game.PressBack();
    game.play.Frames(3);
    // The key would open the question about quitting if no scene were loading.
    EXPECT_EQ(game.Open(), "");
    EXPECT_TRUE(game.play.Until([&] { return loading.IsDone(); }));
}

TEST(WindowNavigator, EndsAllWindowsBehindTheCoverWhileTheirSceneStands)
{
    Windows game;
    game.play.Add("use transition_covers covers\n");
    bool wasSceneThere = false;
    // Notes at the moment of the callback whether the old scene still stands. The flag begins as
    // false, so the test also fails if the callback never runs.
    auto data =
        std::make_shared<ModalData>([&] { wasSceneThere = !World::IsGoingDown() && World::FindObject("TopMost"); });
    game.Navigator().LoadModal({"parcel_small"}, data).Forget();
    game.play.Seconds(0.5f);
    auto loading = SceneManager::LoadSceneAsync("TutorialMap");
    game.play.Frames(2);
    EXPECT_EQ(game.Open(), "parcel_small ") << "the cover is still coming";
    EXPECT_TRUE(game.play.Until([&] { return loading.IsDone(); }));
    EXPECT_TRUE(wasSceneThere);
}
