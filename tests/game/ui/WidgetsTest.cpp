/*
 * Tests a countdown, the loading panel and the level-up banner through what a player would notice
 * of them. Each test builds its objects in a Play, lets simulated frames or seconds pass and then
 * reads label texts, callback counters or whether an object is still active.
 */
#include "game/core/TimeManager.h"
#include "game/entities/GameplayVisualController.h"
#include "game/ui/InitializerLoadingPanel.h"
#include "game/ui/TimeRemainElement.h"

#include "game/ui/LevelUpActivity.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"

TEST(TimeRemainElement, CountsDownAndSaysWhenItIsOver)
{
    Play play("object screen\n    Canvas\n    object left\n        Rect\n        Label\n"
              "        TimeRemainElement timeRemainText=self\n");
    auto& element = play.Get<TimeRemainElement>("left");
    auto& label = play.Get<Label>("left");
    TimeManager::Instance().TakeServerTime(0);
    int64_t now = TimeManager::Instance().NowInSeconds();
    int dropped = 0, over = 0;
    element.SetTimeRemain(now + 2, TimeFormatType::Mmss, [&] { dropped++; });
    // Replaces the first countdown together with its callback: dropped must stay 0 although now +
    // 2 passes on the way to now + 4.
    element.SetTimeRemain(now + 4, TimeFormatType::Mmss, [&] { over++; });
    EXPECT_EQ(label.Text().find("<color=#f72900>00:0"), 0u) << label.Text();
    ASSERT_TRUE(play.Until([&] { return over > 0; }, 8));
    EXPECT_EQ(label.Text(), "<color=#f72900>00:00</color>");
    EXPECT_EQ(dropped, 0);
    EXPECT_GE(TimeManager::Instance().NowInSeconds(), now + 4);

    // This end is already reached, yet the callback must still run, and just once: over goes from
    // 1 to 2.
    element.SetTimeRemain(now, TimeFormatType::Mmss, [&] { over++; });
    play.Seconds(0.2f);
    EXPECT_EQ(over, 2);

    std::set<std::string> shown;
    element.SetTimeRemain(now + 200, TimeFormatType::Mmss, {});
    // These 6000 frames stand for 100 seconds at 60 frames each. Every second has a text of its
    // own, so a skipped one would leave fewer than 100 in the set.
    for (int frame = 0; frame < 100 * 60; frame++)
    {
        play.Frames();
        shown.insert(label.Text());
    }
    EXPECT_GE(shown.size(), 100u) << "no second is left out";

    constexpr int64_t HOUR = 3600;
    // The colour changes between these two values: 10860 seconds are still white, 10740 are red.
    EXPECT_EQ(element.GetTextRemain(3 * HOUR + 60, TimeFormatType::Hhmmss), "<color=#ffffff>03:01:00</color>");
    EXPECT_EQ(element.GetTextRemain(3 * HOUR - 60, TimeFormatType::Hhmmss), "<color=#f72900>02:59:00</color>");
}

TEST(InitializerLoadingPanel, LoadsInvitesAndFadesOnce)
{
    Play play("object screen\n    Canvas\n    use loading_panel panel\n");
    auto& panel = play.Get<InitializerLoadingPanel>("panel");
    int begun = 0;
    panel.InitLoading([&] { begun++; });
    panel.UpdateLoading(0.456f);
    // The share is cut off and not rounded: 45.6 gives 45.
    EXPECT_EQ(play.Get<Label>("percent").Text(), "45%");
    play.Click({960, 540});
    panel.FinishLoading();
    play.Seconds(0.3f);
    play.Click({960, 540});
    play.Seconds(0.25f);
    play.Click({960, 540});
    // Two clicks have come since the loading finished, but the callback waits for the fade. Within
    // the next second it runs once, not once per click.
    EXPECT_EQ(begun, 0);
    play.Seconds(1);
    EXPECT_EQ(begun, 1);
    EXPECT_FALSE(play.Find("panel").IsActive());
}

// The banner also runs while a window is open and the world stands still.
TEST(LevelUpActivity, ShowsTheLevelAndGoesBackToThePool)
{
    Play play(R"(
object screen
    Canvas
    use ui_windows windows
        WindowNavigator containersHolderTransformTopMost=TopMost
)");
    Time::SetScale(0);
    // The second round gets a banner that has already faded out, so a number or a transparency
    // left over from level 7 would show here.
    for (int level : {7, 8})
    {
        GameplayVisualController::Instance().DisplayLevelUp(level).Forget();
        play.Seconds(1);
        auto& banner = play.Find("level_up_ui");
        EXPECT_EQ(banner.Find("number")->Get<Label>()->Text(), std::to_string(level));
        EXPECT_EQ(banner.Find("number")->Get<Label>()->GetColor().a, 1);
        EXPECT_TRUE(play.Until([&] { return !banner.IsActive(); }, 4));
    }
}

TEST(LevelUpActivity, MakesRoomForAWindow)
{
    Play play;
    LoadPlayer();
    Enter(play, VALLEY_INTERFACE);
    GameplayVisualController::Instance().DisplayLevelUp(9).Forget();
    play.Seconds(1);
    // Without this, the last check would also pass if the banner had never come.
    ASSERT_TRUE(World::Find<LevelUpActivity>());
    ToastManager::Instance().ShowPopupNotification("Soup?").Forget();
    play.Seconds(0.3f);
    EXPECT_FALSE(World::Find<LevelUpActivity>()) << "it lies over the buttons";
}
