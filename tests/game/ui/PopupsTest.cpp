/*
 * Opens questions, the rating window and the interaction blocker above a small scene, presses
 * their buttons and checks which callbacks ran. Answers are gathered in a string or in counters,
 * so a callback that runs twice or in the wrong order shows up. The pauses between presses are
 * part of what is tested, because some presses count only after a while.
 */
#include "engine/interface/Label.h"
#include "game/player/OfferConstant.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Ear.h"

namespace
{
constexpr const char* SCENE = R"(
object interface
    Canvas
    use ui_windows windows
        WindowNavigator containersHolderTransformTopMost=TopMost
)";
}

TEST(PopupNotification, TakesOneAnswer)
{
    Play play(SCENE);
    std::string answers;
    // Leaves 0.3 s between the question and the next press. An option without a text and callback
    // stands for a button that is not wanted.
    auto ask = [&](OptionPopupNotification first, OptionPopupNotification second)
    {
        ToastManager::Instance().ShowPopupNotification("Soup?", std::move(first), std::move(second)).Forget();
        play.Seconds(0.3f);
    };
    auto answer = [&](const char* with)
    {
        play.Click(with);
        play.Seconds(0.5f);
        EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
    };
    ask({"Yes", [&] { answers += "yes "; }}, {"No", [&] { answers += "no "; }});
    play.Click("no");
    answer("yes");  // too late: the window was answered
    ask({}, {"No", [&] { answers += "no "; }});
    EXPECT_FALSE(play.Find("yes").IsActive());
    answer("no");
    // With no options at all the window still needs a way out, so the first button stays and gets
    // the general text.
    ask({}, {});
    EXPECT_EQ(play.Find("yes").GetInChildren<Label>()->Text(), Localization::Text("General", "got_it"));
    EXPECT_FALSE(play.Find("no").IsActive());
    answer("yes");
    EXPECT_EQ(answers, "no no ");

    // The last question was closed with this same button, so a press there 0.3 s later may be
    // meant for the old window and is ignored. Earlier answers came just as fast but on the other
    // button. After one more second the same press pays.
    ask({"Pay", [&] { answers += "paid "; }}, {});  // where he has just pressed
    play.Click("yes");
    play.Seconds(1);
    EXPECT_EQ(answers, "no no ") << "he has not read the question";
    answer("yes");
    EXPECT_EQ(answers, "no no paid ");
}

TEST(PopupNotification, ItsAnswerIsHeardThoughItsWindowIsGone)
{
    Play play(SCENE);
    Ear ear;
    // Without a listener and the audio objects in the scene nothing could be heard.
    play.Add("object camera\n    AudioListener\nuse audio\n");
    ToastManager::Instance().ShowPopupNotification("Soup?").Forget();
    // Lets the sounds of the opening window pass, so that the loudness measured below belongs to
    // the answer.
    ear.Listen(play, 1.5f);
    play.Click("yes");
    EXPECT_GT(ear.Listen(play, 0.4f).Loudness(), 0.002f);
}

TEST(RateUsModal, RemembersTheAnswer)
{
    struct Case
    {
        const char* pressed;
        int32_t state;
    };
    // Each button gets a fresh scene and a player loaded anew. The player must be loaded before
    // the window opens, since the answer is written to his basic info.
    for (auto& [pressed, state] :
         {Case{"close", Constant::RATE_US_SKIP}, Case{"later", 2}, Case{"rate", Constant::RATE_US_DONE}})
    {
        Play play(SCENE);
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        WindowNavigator::Instance().LoadModal({"prefab_modal_rate_us"}).Forget();
        play.Seconds(0.5f);
        play.Click(pressed);
        play.Seconds(0.5f);
        EXPECT_EQ(service.Player.BasicInfo->RatUsState, state) << pressed;
        EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove()) << pressed;
    }
}

TEST(ScreenInteractionBlocker, KeepsTheFingersOffAndAnswersATapWhenTheTimeHasCome)
{
    Play play(SCENE);
    // The button lies among the screens, below the blocker, so it tells whether a tap gets
    // through.
    play.Add("use ui_button buy\n    Rect\n", &play.Find("ScreensContainer"));
    int bought = 0, skipped = 0;
    play.Get<Button>("buy").tapped.Add([&] { bought++; });
    auto tap = [&]
    {
        play.Click("buy");
        play.Seconds(0.3f);
    };
    auto& blocker = ScreenInteractionBlocker::Instance();
    // The block lasts as long as this handle is kept. The 1 is the time in seconds before a tap
    // may call the callback; until then a tap only brings up the toast.
    auto block = blocker.Block(1, [&] { skipped++; });
    tap();
    EXPECT_EQ(skipped, 0);
    EXPECT_EQ(play.Get<Label>("toast_text").Text(), "You request is processing!");
    play.Seconds(1);
    // 0.3 s from the first tap and 1 s of waiting make 1.3 s, so this tap calls the callback, and
    // the button below still gets nothing.
    tap();
    EXPECT_EQ(skipped, 1);
    EXPECT_EQ(bought, 0);
    // The toast has to be gone first, or the next check could find the old one.
    play.Seconds(3);
    EXPECT_FALSE(play.Says("You request is processing!"));
    block = blocker.Block(1);
    tap();
    EXPECT_TRUE(play.Says("You request is processing!")) << "also where a tap does nothing later";
    // Letting go of the handle ends the block, and the next tap reaches the button.
    block.reset();
    tap();
    EXPECT_EQ(bought, 1);
}
