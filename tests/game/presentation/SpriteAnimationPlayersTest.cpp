/*
 * Runs the sprite animators and the effect players built on them, and checks by sprite key which
 * frame is shown after a given time. The animators choose the frames; the players decide what
 * happens when an animation ends: hide, go back to the pool, or move on to the next part. Expected
 * times follow from the twelfth of a second that an effect's frame lasts. The last test covers the
 * loading of sprites.
 */
#include "game/presentation/SpriteAnimationPlayers.h"

#include "game/presentation/ImageSpriteAnimator.h"
#include "game/presentation/ObjectSpriteAnimator.h"
#include "game/presentation/SpriteAssetsLoader.h"

#include "tests/Play.h"

using testing::StartsWith;

namespace
{
// Effect[burst] has four frames, Effect[impact] three, Effect[magic_ball] two; each is shown for a twelfth of a second.
struct AnimatedObjects : testing::Test
{
    Play play;
};
}

TEST_F(AnimatedObjects, ASpriteAndAnImageShowTheFrames)
{
    auto& hero = play.Add("object hero\n"
                          "    SpriteRenderer\n"
                          "    ObjectSpriteAnimator animations=(Idle_1001, Move_1001)\n");
    auto& animator = *hero.Get<ObjectSpriteAnimator>();
    animator.Play("Move_1001");
    EXPECT_EQ(hero.Get<SpriteRenderer>()->sprite.Key(), "Figure[1001/Move/0]");
    play.Seconds(0.11f);
    // Figures run faster than effects: at a twelfth of a second per frame, 0.11 seconds would only
    // have reached frame 1.
    EXPECT_EQ(hero.Get<SpriteRenderer>()->sprite.Key(), "Figure[1001/Move/3]");
    animator.TintColor({1, 0, 0, 0.5f});
    EXPECT_EQ(hero.Get<SpriteRenderer>()->look.fill.a, 0.5f);
    animator.ClearRenderer();
    EXPECT_FALSE(hero.Get<SpriteRenderer>()->sprite);

    auto& screen = play.Add("object screen\n"
                            "    Canvas\n"
                            "    object coin\n"
                            "        Image\n"
                            "        ImageSpriteAnimator animations=(Effect[coin], Effect[magic_ball])\n");
    auto& image = *screen.GetInChildren<Image>();
    auto& coin = *screen.GetInChildren<ImageSpriteAnimator>();
    // Numbers count from one here: 1 is the coin, the first in the list.
    coin.Play(1);
    // An image keeps moving while the game's time stands still. 0.28 seconds at twelve frames per
    // second are 3.36, so frame 3 is shown.
    Time::SetScale(0);
    play.Seconds(0.28f);
    EXPECT_EQ(image.GetSprite().Key(), "Effect[coin/3]");
    EXPECT_EQ(image.Rect().Size(), (Vec2{40, 40}));
    coin.Play("Effect[magic_ball]");  // goes on at the same point, and this animation has only two frames
    // The coin was at frame 3, which the new animation doesn't have; the index must land within
    // its two frames, 0 and 1.
    EXPECT_EQ(coin.FrameIndex(), 1);
    play.Seconds(0.3f);
    EXPECT_THAT(image.GetSprite().Key(), StartsWith("Effect[magic_ball"));
}

TEST_F(AnimatedObjects, AnEffectHidesWhenItHasPlayed)
{
    auto& effect = play.Add("object effect\n"
                            "    SpriteRenderer\n"
                            "    ObjectSpriteAnimator animations=(Effect[impact])\n"
                            "    SingleSpriteAnimationPlayerNotPool\n");
    auto& renderer = *effect.Get<SpriteRenderer>();
    // Three frames last 0.25 seconds, so the effect is visible after 0.2 and hidden after 0.3. The
    // second round shows that switching it off and on makes it usable again.
    for (int use = 0; use < 2; use++)
    {
        play.Seconds(0.2f);
        EXPECT_TRUE(renderer.IsEnabled());
        play.Seconds(0.1f);
        EXPECT_FALSE(renderer.IsEnabled());
        effect.SetActive(false);
        effect.SetActive(true);
    }
    // An effect that is switched off half-way begins anew.
    play.Seconds(0.2f);
    effect.SetActive(false);
    effect.SetActive(true);
    // The first frame of an effect has the key without a number.
    EXPECT_EQ(renderer.sprite.Key(), "Effect[impact]");
}

TEST_F(AnimatedObjects, APooledEffectGoesBackWhenItHasPlayed)
{
    auto& hero = play.Add("object hero\n"
                          "    object effect\n"
                          "        SpriteRenderer\n"
                          "        ObjectSpriteAnimator animations=(Effect[impact])\n"
                          "        SingleSpriteAnimationPlayer\n");
    // Found while it still hangs below the hero; afterwards the hero must have no children left.
    auto& effect = play.Find("effect");
    play.Seconds(0.3f);
    EXPECT_FALSE(effect.IsActive());
    EXPECT_TRUE(hero.Children().empty());
}

TEST_F(AnimatedObjects, AnEffectOfThreePartsGoesOnUntilItIsStopped)
{
    // The three animations are beginning, middle and end: the first plays once, the second
    // repeats, and the third plays after the stop. "endless" has no third one.
    auto& effect =
        play.Add("object effect\n"
                 "    SingleFullSpriteAnimationPlayersController\n"
                 "        controlledSingleFullSpriteAnimationPlayersData=({singleFullSpriteAnimationPlayer=whole}, "
                 "{singleFullSpriteAnimationPlayer=endless})\n"
                 "    object whole\n"
                 "        SpriteRenderer\n"
                 "        ObjectSpriteAnimator animations=(Effect[impact], Effect[magic_ball], Effect[burst])\n"
                 "        SingleFullSpriteAnimationPlayer\n"
                 "    object endless\n"
                 "        SpriteRenderer\n"
                 "        ObjectSpriteAnimator animations=(Effect[impact], Effect[magic_ball])\n"
                 "        SingleFullSpriteAnimationPlayer\n");
    auto key = [&](const char* name) { return play.Get<SpriteRenderer>(name).sprite.Key(); };
    EXPECT_THAT(key("whole"), StartsWith("Effect[impact"));
    play.Seconds(2);
    EXPECT_THAT(key("whole"), StartsWith("Effect[magic_ball"));
    int stopped = 0;
    // The callback is for both players together. It must wait for the four frames of the burst, a
    // third of a second, and then come once.
    effect.Get<SingleFullSpriteAnimationPlayersController>()->StopAnimation([&] { stopped++; });
    EXPECT_THAT(key("whole"), StartsWith("Effect[burst"));
    EXPECT_EQ(stopped, 0);
    play.Seconds(1);
    EXPECT_EQ(stopped, 1);
    // Without an ending it still shows its middle part, and that didn't hold up the callback.
    EXPECT_THAT(key("endless"), StartsWith("Effect[magic_ball"));
}

TEST_F(AnimatedObjects, LoadedSpritesStayWithTheScene)
{
    std::vector<Asset<Sprite>> loaded;
    // The key is taken by value because the coroutine is still running after the caller's
    // temporary string is gone. The list is passed as a pointer and has to outlive the load.
    auto load = [](std::string key, std::vector<Asset<Sprite>>* to) -> Task<>
    {
        Asset<Sprite> sprite = co_await SpriteAssetsLoader::LoadAsset(key);
        to->push_back(sprite);
    };
    load("SpriteIconAtlas[Gold]", &loaded).Forget();
    // The first load has to wait, so nothing has arrived when the call returns.
    EXPECT_TRUE(loaded.empty());
    play.Frames(2);
    load("SpriteIconAtlas[Gold]", &loaded).Forget();  // loaded already
    // No frame has passed since the second call: a sprite that is already loaded is delivered
    // without waiting.
    ASSERT_EQ(loaded.size(), 2u);
    EXPECT_EQ(loaded[0]->name, "SpriteIconAtlas[Gold]");
    load("SpriteIconAtlas[Mud]", &loaded).Forget();
    play.Frames(2);
    // A sprite that doesn't exist never reaches the push_back; one error is all it leaves.
    EXPECT_EQ(loaded.size(), 2u);
    EXPECT_EQ(play.TakeErrors().size(), 1u);
}
