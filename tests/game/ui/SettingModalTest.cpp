/*
 * Plays the settings window of a guest from its switches and languages to signing in, saving to
 * the cloud and loading back. The fixture loads the player, builds the scene and leaves the window
 * open, and each test goes on from there. Open windows and visible account buttons are read as
 * strings of names, so one comparison checks both what is there and what is not. Answers from the
 * online services take time, so the tests wait for a toast, a button or the end of the loading
 * sign before they go on.
 */
#include "game/core/LocalizationUtils.h"
#include "game/core/SceneManager.h"
#include "game/player/AccountData.h"
#include "game/player/PlayerService.h"
#include "game/player/SettingsData.h"
#include "game/player/WalletData.h"
#include "game/ui/SelectLanguageModal.h"
#include "game/ui/StorePage.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Ear.h"
#include "tests/game/player/Online.h"

namespace
{
// A guest plays, and has just opened the settings.
struct SettingModalTest : testing::Test, Online
{
    Subjects<AccountData, SettingsData, WalletData> data;
    Ear ear;

    SettingModalTest()
    {
        // The player is loaded before the scene is added, so that the window finds his data. The
        // service gets a way to show its toasts here, and the tests read the results of saving and
        // loading from them.
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        service.ShowToast = [](auto& text) { ToastManager::Instance().Show(text, ToastVisualType::Text); };
        Add(SCENE);
        Click("settings");
        Seconds(0.2f);
        Click("settings");   // a nervous second click
        Press(Key::Escape);  // ignored, as the window is still opening
        Seconds(0.5f);
        // One name means that the second click opened no second window and that the early back key
        // did not close the first.
        EXPECT_EQ(Windows(), "prefab_modal_setting ");
    }
    // The chosen language outlives the scene, so it is set back for the next test.
    ~SettingModalTest() { Localization::Select(0); }

    // Each name is followed by a space and a later window comes further right; an empty string
    // means that no window is open.
    std::string Windows()
    {
        std::string names;
        for (auto* window : WindowContainer::Find("ModalsContainer")->Windows())
            names += window->Object().Name() + " ";
        return names;
    }
    // The names of the account's buttons that are shown.
    std::string AccountButtons()
    {
        std::string names;
        for (auto* name : {"login", "gift_code", "copy", "save", "load"})
            if (Find(name).IsActiveInHierarchy())
                names += std::string(name) + " ";
        return names;
    }
    void SignIn()
    {
        Click("login");
        // Being logged on is not enough: the loading sign must be gone as well before the next
        // press.
        EXPECT_TRUE(WaitFor([&] { return data.IsLogon() && !Find("loading").IsActive(); }));
    }
    // Both presses come before the first one is answered.
    void OpenLanguagesOnTheWayOut()
    {
        Click("close");
        // A press needs both events. They are put into the queue directly at the centre of the
        // button, while the settings window is still there to be hit.
        for (auto type : {Input::Event::Type::Down, Input::Event::Type::Up})
            Input::Push({type, Get<Button>("language_choice").Rect().WorldBox().Centre()});
    }

    static constexpr const char* SCENE = R"(
object camera
    Camera
    AudioListener
use transition_covers covers
object sounds
    use audio
        MusicPlace music=village
object interface
    Canvas
    InputManager
    use ui_windows windows
        WindowNavigator containersHolderTransformTopMost=TopMost
        object ScreensContainer
            use ui_button settings
                Rect anchor=TopLeft
                WindowButton window=prefab_modal_setting
)";
};
}

TEST_F(SettingModalTest, TheSwitchesAreHeardAtOnceAndRemembered)
{
    // Listens after earlier sounds have died away.
    auto loudness = [&] { return ear.Listen(*this, 2.5f).Part(1.5f, 2.5f).Loudness(); };
    auto click = [&]
    {
        Click("language_choice");
        float loudness = ear.Listen(*this, 0.5f).Loudness();
        Press(Key::Escape);
        Seconds(0.5f);
        return loudness;
    };
    EXPECT_GT(loudness(), 0.001f);
    Click("music_switch");
    EXPECT_EQ(loudness(), 0);
    // Clicks are measured only while the music is off. Otherwise the music alone would pass the
    // limit and prove nothing about the click.
    EXPECT_GT(click(), 0.001f);
    Click("sound_switch");
    EXPECT_EQ(loudness(), 0);
    EXPECT_EQ(click(), 0);
    EXPECT_FALSE(data.HasEnableMusic());
    EXPECT_FALSE(data.HasEnableSound());
    Click("music_switch");
    EXPECT_GT(loudness(), 0.001f);
    // Sound is still off at this point, so music coming back shows that the two switches do not
    // depend on each other.
    EXPECT_TRUE(data.HasEnableMusic());
}

TEST_F(SettingModalTest, NoButtonLeadsNowhere)
{
    EXPECT_FALSE(Find("support").IsActive()) << "it has no address";
    EXPECT_FALSE(StorePage::CanBeReviewed()) << "no store sold this copy";
}

TEST_F(SettingModalTest, TheLanguagesMayComeWhenTheSettingsHaveGone)
{
    OpenLanguagesOnTheWayOut();
    Seconds(1);
    // The settings have closed and the language window stands alone. The back key must then close
    // it with nothing behind it.
    EXPECT_EQ(Windows(), "prefab_modal_select_language ");
    Press(Key::Escape);
    Seconds(0.5f);
    EXPECT_EQ(Windows(), "");
}

TEST_F(SettingModalTest, ANewLanguageHoldsInEveryOpenWindowAndInTheNextRun)
{
    EXPECT_EQ(TextOf("language_choice"), "English");
    Tap("language_choice");
    EXPECT_EQ(Windows(), "prefab_modal_setting prefab_modal_select_language ");
    auto rows = World::FindAll<LanguageElement>();
    // There is one row for each language, and the row at index 1 is the French one.
    ASSERT_EQ(rows.size(), Localization::Languages().size());
    Click(rows[1]->Object().Get<RectTransform>()->WorldBox().Centre());
    // Looks in while the window is still closing, to see that its texts change at the choice and
    // not at the next opening.
    Seconds(0.12f);
    EXPECT_EQ(TextOf("prefab_modal_select_language"), "Langue") << "while it closes";
    Seconds(0.5f);
    EXPECT_EQ(Windows(), "prefab_modal_setting ");
    EXPECT_EQ(TextOf("prefab_modal_setting"), "Réglages");
    EXPECT_EQ(TextOf("language_choice"), "Français");

    Press(Key::Escape);
    Seconds(0.5f);
    EXPECT_EQ(Windows(), "");
    // With the last window closed, time must run at its normal speed again.
    EXPECT_EQ(Time::Scale(), 1);
    // Plays the start of the next run: the language goes back to the first one and is then set
    // from the saved choice. The saved French must win over the English passed beside it.
    Localization::Select(0);
    LocalizationUtils::InitSelectedLocale(data.SelectedLanguage(), "English");
    EXPECT_EQ(Localization::Selected().name, "French");
}

TEST_F(SettingModalTest, TheLanguagesDoNotNeedTheSettingsBehindThem)
{
    OpenLanguagesOnTheWayOut();
    Seconds(1);
    EXPECT_EQ(Windows(), "prefab_modal_select_language ");
    // The choice must work and close its window although no settings window is there to take the
    // news.
    Click(World::FindAll<LanguageElement>()[1]->Object().Get<RectTransform>()->WorldBox().Centre());
    Seconds(1);
    EXPECT_EQ(Windows(), "");
}

TEST_F(SettingModalTest, WhoSignsInKeepsTheProgressInTheCloudAndBringsItBack)
{
    EXPECT_EQ(AccountButtons(), "login ");
    SignIn();
    EXPECT_TRUE(ShowsToast("login_google_success"));
    EXPECT_EQ(AccountButtons(), "gift_code copy save load ");
    Tap("copy");
    EXPECT_EQ(Application::Clipboard(), "UID: " + data.CurrentPlayerId());

    // The 900 gold mark the progress that goes to the cloud, so it can be told from that of a new
    // player later.
    data.SetResource(ResourceType::Gold, 0, 900);
    Click("save");
    EXPECT_TRUE(ShowsToast("save_data_success"));
    EXPECT_TRUE(WaitFor([&] { return !Find("loading").IsActive(); }));
    EXPECT_EQ(AccountButtons(), "gift_code copy save ") << "nothing newer is to be had there";

    // The same player starts the game on another device.
    Press(Key::Escape);
    Seconds(0.5f);
    // The folder must be lost before the service starts again. Loading then finds nothing stored
    // and begins with a new player, as on another device.
    LoseDataFolder();
    Singleton::Of<PlayerService>().Init();
    Singleton::Of<PlayerService>().LoadPlayerFromLocal();
    Tap("settings");
    SignIn();
    // Signing in alone does not replace the progress on this device; that takes the load button.
    EXPECT_NE(data.GetResource(ResourceType::Gold), 900);
    // The cloud holds other progress than this device, so saving first opens a question. The
    // answer no leaves the 900 gold there for the loading below.
    Click("save");
    EXPECT_TRUE(WaitFor([&] { return Windows() != "prefab_modal_setting "; })) << "it asks before it replaces that";
    Seconds(0.5f);
    Tap("no");
    // Takes the cloud away for a single attempt, so that loading fails, and then puts the same one
    // back. The failure must leave the window usable for another try.
    auto cloud = std::exchange(Singleton::Of<PlayerService>().Cloud, nullptr);
    Tap("load");
    Click("yes");
    EXPECT_TRUE(ShowsToast("load_data_failed"));
    Singleton::Of<PlayerService>().Cloud = cloud;
    Tap("load");
    // Answering no closes only the question and loads nothing.
    Tap("no");
    EXPECT_EQ(Windows(), "prefab_modal_setting ");
    Tap("load");
    Click("yes");
    // Loading puts the data in place and then loads a scene, so the gold can be checked while that
    // is still going on.
    EXPECT_TRUE(WaitFor([&] { return SceneManager::IsLoadingScene(); }));
    EXPECT_EQ(data.GetResource(ResourceType::Gold), 900);
    EXPECT_TRUE(data.HasLoadServerData());
    EXPECT_TRUE(WaitFor([&] { return !SceneManager::IsLoadingScene(); }));
    EXPECT_EQ(World::Active().name, "TutorialMap") << "where this player still is";
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(SettingModalTest, WhoHasPlayedOnAnotherComputerCanGoOnHere)
{
    SignIn();
    Click("save");
    ASSERT_TRUE(ShowsToast("save_data_success"));
    // Saving has made both sides equal, so load is hidden. This is the state from which the button
    // has to come back.
    EXPECT_TRUE(WaitFor([&] { return AccountButtons() == "gift_code copy save "; }));
    Press(Key::Escape);
    Seconds(0.5f);
    auto& online = FirebaseManager::Instance();
    // The document is there to be read only because the save above succeeded.
    Json tracking = *Await(online.GetDocument("player_tracking", data.CurrentPlayerId()));
    // Raises the play time in the cloud as further play on another computer would. Once the
    // settings are opened again, load is offered.
    tracking["online_time"] = 5000;
    Await(online.SaveDocument("player_tracking", data.CurrentPlayerId(), tracking.dump()));
    Tap("settings");
    EXPECT_TRUE(WaitFor([&] { return AccountButtons() == "gift_code copy save load "; }));
}

TEST_F(SettingModalTest, AnEmptyCloudHasNothingToBringBack)
{
    SignIn();
    // Nothing was ever saved, so after the yes there must be a message and no change of scene.
    Tap("load");
    Click("yes");
    EXPECT_TRUE(ShowsToast("load_data_empty"));
    EXPECT_FALSE(SceneManager::IsLoadingScene()) << "as if something had been loaded";
    EXPECT_EQ(AccountButtons(), "gift_code copy save load ") << "his other computer may save later";
}

TEST_F(SettingModalTest, AGiftCodeIsRedeemed)
{
    SignIn();
    Tap("gift_code");
    // With nothing typed in, the window asks for a code and stays open, as the next step types
    // into it.
    Click("yes");
    EXPECT_TRUE(ShowsToast("input_gift_code"));
    Click("code");
    // The leading space must not spoil the code.
    Type(" warmbread");
    // The wood is read before the code is sent, so the 150 at the end are the gift and were added
    // just once.
    int64_t wood = data.GetResource(ResourceType::Wood);
    Press(Key::Enter);
    // Typing on while the answer is under way must not disturb the code already sent.
    Type("milk");  // the next one, before the answer has come
    EXPECT_TRUE(ShowsToast("gift_code_success"));
    EXPECT_EQ(data.GetResource(ResourceType::Wood), wood + 150);
    Tap("no");
    EXPECT_EQ(Windows(), "prefab_modal_setting ");
}

TEST_F(SettingModalTest, ASignInThatFailsSaysSoAndChangesNothing)
{
    // Without this service signing in has to fail. It still says first that it is working, then
    // that it failed, and the loading sign must go away again.
    OnlineServices::Instance().googleSignIn.reset();
    Click("login");
    EXPECT_TRUE(ShowsToast("processing_warning"));
    EXPECT_TRUE(ShowsToast("login_google_failed"));
    EXPECT_TRUE(WaitFor([&] { return !Find("loading").IsActive(); }));
    EXPECT_EQ(AccountButtons(), "login ");
    EXPECT_EQ(data.CurrentPlayerId(), "");
    // The failure is reported as exactly one error.
    EXPECT_EQ(TakeErrors().size(), 1u);
}
