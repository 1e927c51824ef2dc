/*
 * Each test asks the controller to show a visual, lets simulated time pass through Play, and then
 * looks at which visuals are still active and how often the callback has run. An object that is
 * switched off counts as finished. The short waits bracket the moment when something happens: one
 * check just before it, one after it.
 */
#include "game/entities/GameplayVisualController.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/ui/LevelUpActivity.h"

#include "tests/Play.h"

#include <map>

namespace
{
// Play comes first because members are initialised in the order of declaration, and the scene with
// the controller has to exist before Instance() is bound. The limit of 3 in the scene text is what
// the experience test counts against.
struct GameplayVisualControllerTest : testing::Test
{
    Play play{"object camera\n    Camera\nobject visuals\n    GameplayVisualController maxExpVisualsNumber=3"};
    GameplayVisualController& visuals = GameplayVisualController::Instance();

    // Finished visuals are switched off and may be handed out again, so the search filters by
    // IsActive.
    template<class T> std::vector<T*> InTheAir()
    {
        std::vector<T*> flying;
        for (auto* visual : World::FindAll<T>())
            if (visual->Object().IsActive())
                flying.push_back(visual);
        return flying;
    }
};
}

// Damage numbers also fly while a window pauses the game. A number that is used again looks new.
TEST_F(GameplayVisualControllerTest, DamageFliesAndGoesBackToThePool)
{
    // With the scale at 0, the number can only move and end if its flight runs on unscaled time.
    Time::SetScale(0);
    // The first round is critical and the second is not. A critical sprite or a faded colour left
    // over from round one would therefore fail in round two.
    for (int round = 0; round < 2; round++)
    {
        visuals.DisplayDamageVisual("enemy_damage_visual", -120, round == 0, {2, 1});
        auto* number = InTheAir<DamageVisual>().at(0);
        EXPECT_EQ(number->_damageText->GetColor().a, 1);
        EXPECT_EQ(number->_spriteRendererCrit->Object().IsActive(), round == 0);
        play.Seconds(0.2f);
        EXPECT_EQ(number->Object().LocalScale(), Vec2(1, 1));
        Vec2 before = number->Object().Position();
        play.Seconds(0.1f);
        EXPECT_NE(number->Object().Position(), before);
        play.Seconds(0.5f);
        EXPECT_TRUE(InTheAir<DamageVisual>().empty());
    }
}

// 24 and 7 over the same head must not read as 247.
TEST_F(GameplayVisualControllerTest, BlowsOfOneMomentStandAboveEachOther)
{
    for (int damage : {-5, 9, -24})
        visuals.DisplayDamageVisual("hero_damage_visual", damage, damage == -24, {2, 1});
    auto shown = InTheAir<DamageVisual>();
    ASSERT_EQ(shown.size(), 3u);
    // Three numbers give two neighbouring pairs, each at least 0.4 apart in height.
    for (size_t i = 0; i < 2; i++)
        EXPECT_GE(std::abs(shown[i + 1]->Object().Position().y - shown[i]->Object().Position().y), 0.4f);
}

TEST_F(GameplayVisualControllerTest, NoExperienceIsLostWhenTheAirIsFull)
{
    int collected = 0;
    for (int i = 0; i < 5; i++)
        visuals.DisplayExpVisual({.resourceNumber = 10}, {}, [&] { collected++; });
    // With 3 places and 5 calls, two callbacks run at once without a flight. The other three run
    // when their visuals land, which makes 5 after a second.
    EXPECT_EQ(collected, 2);
    EXPECT_EQ(InTheAir<ExpVisual>().size(), 3u);
    play.Seconds(1);
    EXPECT_EQ(collected, 5);
    EXPECT_TRUE(InTheAir<ExpVisual>().empty());
}

TEST_F(GameplayVisualControllerTest, ARewardIsOwnedOnceItHasLanded)
{
    int collected = 0;
    visuals.DisplayRewardVisual({.resourceType = ResourceType::Wood, .resourceNumber = 7}, {},
                                [&] { return ++collected; });
    play.Seconds(0.5f);
    EXPECT_EQ(collected, 0);
    // The callback comes between 0.5 and 1.4 seconds, and exactly once. The visual may stay a
    // little longer, so its end is checked only at 2.4 seconds.
    play.Seconds(0.9f);
    EXPECT_EQ(collected, 1);
    play.Seconds(1);
    EXPECT_TRUE(InTheAir<RewardResourceVisual>().empty());
}

TEST_F(GameplayVisualControllerTest, AHeldRewardWaitsForTheHeroes)
{
    int collected = 0;
    auto& reward = visuals.DisplayRewardHoldVisual(
        {.resourceType = ResourceType::GlacierCaveScrollEpic, .resourceNumber = 1}, {}, [&] { collected++; });
    // However long it waits, a held reward gives nothing before OnCollect. By now it has moved at
    // least 1.5 sideways from where it appeared.
    play.Seconds(5);
    EXPECT_EQ(collected, 0);
    EXPECT_GE(std::abs(reward.Object().Position().x), 1.5f);
    // The epic scroll lights only the effect at index 1.
    EXPECT_TRUE(reward._vFXs[1]->IsActive());
    EXPECT_FALSE(reward._vFXs[0]->IsActive() || reward._vFXs[2]->IsActive());
    reward.OnCollect({9, 9});
    play.Seconds(0.5f);
    EXPECT_EQ(collected, 1);
    EXPECT_FALSE(reward.Object().IsActive());
}

TEST_F(GameplayVisualControllerTest, AStreaksBannerEndsByItself)
{
    visuals.DisplayKillStreakBonusVisual("kill_streak_bonus_visual", {});
    play.Seconds(1);
    // The banner is still up after one second and gone after two, with no call to end it.
    EXPECT_EQ(InTheAir<KillStreakBonusVisual>().size(), 1u);
    play.Seconds(1);
    EXPECT_TRUE(InTheAir<KillStreakBonusVisual>().empty());
}

// A new player has not achieved anything yet.
TEST_F(GameplayVisualControllerTest, TheFirstLevelIsNotCelebrated)
{
    play.Add("use audio\nobject ear\n    AudioListener\nobject screen\n    Canvas\n    use ui_windows\n"
             "        WindowNavigator containersHolderTransformTopMost=TopMost");
    Singleton::Of<PlayerService>().Init();
    Singleton::Of<PlayerService>().LoadPlayerFromLocal();
    // Written after loading, so that a loaded level does not decide where the test starts.
    Singleton::Of<PlayerService>().Player.BasicInfo->playerLevel = 0;
    DataManager::Local<WalletData>().SetPlayerLevel(1);
    play.Seconds(0.5f);
    EXPECT_TRUE(InTheAir<LevelUpActivity>().empty());
    // The step from 1 to 2 does open the window, which shows that the silence before was not due
    // to an incomplete scene.
    DataManager::Local<WalletData>().SetPlayerLevel(2);
    play.Seconds(0.5f);
    EXPECT_EQ(InTheAir<LevelUpActivity>().size(), 1u);
}
