/*
 * Checks that toasts appear without overlapping, vanish by themselves, are used again and keep
 * clear of the middle and of an open window. Each test builds a canvas with a WindowNavigator,
 * shows toasts through the ToastManager and lets simulated time pass. It then looks the toasts up
 * below their holder objects or in the whole world and compares counts, texts and boxes.
 */
#include "game/ui/Toast.h"
#include "game/player/InventoryData.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Play.h"

namespace
{
constexpr const char* SCENE = "object screen\n    Canvas\n    use ui_windows\n        WindowNavigator\n";

int Shown(SceneObject& below)
{
    // Toasts that have ended remain children of their holder but aren't found here, so this counts
    // only those on show.
    return int(below.GetAllInChildren<Toast>().size());
}
}

TEST(Toasts, ComeAtOnceStayAWhileAndAreUsedAgain)
{
    Play play(SCENE);
    auto& toasts = play.Get<ToastManager>();
    for (int i = 0; i < 3; i++)
        toasts.Show("Fog hates light.");
    play.Frames(2);
    EXPECT_EQ(Shown(play.Find("text_toasts")), 3);
    // Kept so that the second round can prove that this same object comes back.
    Toast* last = play.Find("text_toasts").Children().back()->Get<Toast>();
    play.Seconds(0.5f);
    auto shown = play.Find("text_toasts").GetAllInChildren<Toast>();
    for (size_t i = 1; i < shown.size(); i++)
        EXPECT_FALSE(shown[i]->Object().Get<RectTransform>()->WorldBox().Overlaps(
            shown[i - 1]->Object().Get<RectTransform>()->WorldBox()));
    play.Seconds(3);
    EXPECT_EQ(Shown(play.Find("text_toasts")), 0);

    for (int i = 0; i < 3; i++)
        toasts.Show("Again.", ToastVisualType::Text);
    play.Frames(2);
    // Three children rather than six: the second round took over the toasts of the first.
    EXPECT_EQ(play.Find("text_toasts").Children().size(), 3u);
    EXPECT_EQ(play.Find("text_toasts").Children().back()->Get<Toast>(), last);
}

TEST(Toasts, ShowPowerRewardsAndEquipmentEachInItsWay)
{
    Play play(SCENE);
    auto& toasts = play.Get<ToastManager>();
    toasts.ShowPower(1000, 1200);
    toasts.Show(ResourceData{ResourceType::LavaLakeScrollEpic, 0, 25});
    toasts.Show("Whisper Wood", ToastVisualType::Map);
    EquipmentData sword;
    sword.EquipmentType = EquipmentType::Weapon;
    sword.SetEquipmentType = SetEquipmentType::Set1;
    sword.EquipmentRarity = RarityType::Epic;
    toasts.Show(sword);
    play.Seconds(0.6f);

    // The label ends on the new power, 1200, and not on the gain of 200.
    EXPECT_EQ(play.Find("toast_power").Find("number")->Get<Label>()->Text(), "<color=#ADC015>1200</color>");
    auto& reward = play.Find("toast_reward");
    EXPECT_EQ(reward.Find("number")->Get<Label>()->Text(), "+25");
    EXPECT_EQ(reward.Find("text")->Get<Label>()->Text(), Localization::Text("Resource", "lava_lake_scroll"));
    EXPECT_EQ(Shown(play.Find("reward_toasts")), 2);
    play.Seconds(3);
}

// Toasts cover neither the team in the middle nor the largest window, however many there are.
TEST(Toasts, CoverNothingThatMatters)
{
    Play play("object screen\n    Canvas\n    use ui_windows\n        WindowNavigator\n");
    auto& toasts = play.Get<ToastManager>();
    // Shows four rewards and two texts, then checks that none touches the given box, leaves the
    // screen or overlaps another. The wait at the end lets them all vanish, so that the next call
    // can again expect exactly six.
    auto expectFree = [&](const Box& box)
    {
        for (auto type : {ResourceType::Wood, ResourceType::Food, ResourceType::Gold, ResourceType::TicketRefresh})
            toasts.Show(ResourceData{type, 0, 1250});
        toasts.Show("One moment", ToastVisualType::Text);
        toasts.Show("One moment", ToastVisualType::Text);
        play.Seconds(0.6f);
        auto shown = World::FindAll<Toast>();
        EXPECT_EQ(shown.size(), 6u);
        Box screen{{}, {1920, 1080}};
        for (size_t i = 0; i < shown.size(); i++)
        {
            Box toast = shown[i]->Object().Get<RectTransform>()->WorldBox();
            EXPECT_FALSE(toast.Overlaps(box));
            EXPECT_TRUE(screen.Contains(toast.min) && screen.Contains(toast.Max()));
            // Compares each pair once: the toast at index 5 is held against those at 0 to 4.
            for (size_t k = 0; k < i; k++)
                EXPECT_FALSE(toast.Overlaps(shown[k]->Object().Get<RectTransform>()->WorldBox()));
        }
        play.Seconds(3);
    };
    // A box is given by its corner and size, so this one reaches from (660, 360) to (1260, 720),
    // around the screen's centre at (960, 540).
    expectFree({{660, 360}, {600, 360}});
    Templates::Add("use ui_window large_window\n    PremiumCampInfoModal\n");
    WindowNavigator::Instance().LoadModal({"large_window"}).Forget();
    play.Seconds(0.5f);
    expectFree(play.Get<RectTransform>("large_window").WorldBox());
    toasts.Show(ResourceData{ResourceType::Wood, 0, 10});
    play.Seconds(0.5f);
    WindowNavigator::Instance().PopTopmostModal();
    play.Seconds(0.3f);
    EXPECT_EQ(Shown(play.Find("reward_toasts")), 1) << "where it stood is the menu now";
    WindowNavigator::Instance().LoadModal({"large_window"}).Forget();
    // Long enough for the wood toast to go, so that only the texts below are counted.
    play.Seconds(3);

    for (int i = 0; i < 12; i++)  // an impatient player: the oldest toasts make room
        toasts.Show("One moment, please. The baker is still counting.", ToastVisualType::Text);
    play.Seconds(0.5f);
    size_t shown = World::FindAll<Toast>().size();
    EXPECT_GE(shown, 1u);
    EXPECT_LT(shown, 5u);
}
