#include "game/ui/Toast.h"
#include "game/player/SaveRecords.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Play.h"

namespace
{
constexpr const char* SCENE = "object screen\n    Canvas\n    use ui_toasts toasts\n";

int Shown(SceneObject& below)
{
    return int(below.GetAllInChildren<Toast>().size());
}
}

TEST(Toasts, ComeAtOnceStayAWhileAndAreUsedAgain)
{
    Play play(SCENE);
    auto& toasts = play.Get<ToastManager>();
    int ended = 0;
    for (int i = 0; i < 3; i++)
        toasts.Show("Fog hates light.", ToastVisualType::Text, [&] { ended++; });
    play.Frames(2);
    EXPECT_EQ(Shown(play.Find("text_toasts")), 3);
    Toast* last = play.Find("text_toasts").Children().back()->Get<Toast>();
    play.Seconds(0.5f);
    auto shown = play.Find("text_toasts").GetAllInChildren<Toast>();
    for (size_t i = 1; i < shown.size(); i++)
        EXPECT_FALSE(shown[i]->Object().Get<RectTransform>()->WorldBox().Overlaps(
            shown[i - 1]->Object().Get<RectTransform>()->WorldBox()));
    play.Seconds(3);
    EXPECT_EQ(Shown(play.Find("text_toasts")), 0);
    EXPECT_EQ(ended, 3);

    for (int i = 0; i < 3; i++)
        toasts.Show("Again.", ToastVisualType::Text);
    play.Frames(2);
    EXPECT_EQ(play.Find("text_toasts").Children().size(), 3u);
    EXPECT_EQ(play.Find("text_toasts").Children().back()->Get<Toast>(), last);
}

TEST(Toasts, ShowPowerRewardsAndEquipmentEachInItsWay)
{
    Play play(SCENE);
    auto& toasts = play.Get<ToastManager>();
    toasts.Show("1000", "1200", ToastVisualType::Power, [] { FAIL() << "power calls nobody"; });
    toasts.Show(ResourceData{ResourceType::LavaLakeScrollEpic, 0, 25}, ToastVisualType::Reward);
    toasts.Show("not a text's kind", ToastVisualType::Reward);
    toasts.Show("Whisper Wood", ToastVisualType::Map);
    EquipmentData sword;
    sword.EquipmentType = EquipmentType::Weapon;
    sword.SetEquipmentType = SetEquipmentType::Set1;
    sword.EquipmentRarity = RarityType::Epic;
    toasts.Show(sword, ToastVisualType::Equipment);
    play.Seconds(0.6f);

    auto& power = play.Find("toast_power");
    EXPECT_EQ(power.Find("number")->Get<Label>()->Text(), "1200");
    EXPECT_EQ(power.Find("number")->Get<Label>()->GetColor(), *ParseColor("#ADC015"));
    auto& reward = play.Find("toast_reward");
    EXPECT_EQ(reward.Find("number")->Get<Label>()->Text(), "+25");
    EXPECT_EQ(reward.Find("text")->Get<Label>()->Text(), Localization::Text("Resource", "lava_lake_scroll"));
    EXPECT_EQ(Shown(play.Find("reward_toasts")), 2);
    play.Seconds(3);
}

TEST(Toasts, LeaveAQuestionReadable)
{
    Play play("object screen\n    Canvas\n    use ui_windows\n        WindowNavigator\n");
    auto& toasts = play.Get<ToastManager>();
    toasts.ShowPopupNotification("Soup?").Forget();
    play.Seconds(0.5f);
    for (int i = 0; i < 2; i++)
        toasts.Show("One moment", ToastVisualType::Text);
    play.Seconds(0.5f);
    Box window = play.Get<RectTransform>("prefab_modal_popup_notification").WorldBox();
    auto shown = World::FindAll<Toast>();
    EXPECT_EQ(shown.size(), 2u);
    for (auto* toast : shown)
        EXPECT_FALSE(toast->Object().Get<RectTransform>()->WorldBox().Overlaps(window));
}
