#include "engine/drawing/Camera.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/SpriteRendererButton.h"

#include "tests/Play.h"

TEST(PerfectButton, TakesOnePressOfANervousFinger)
{
    Play play("object screen\n    Canvas\n    use ui_button buy\n");
    auto& button = play.Get<PerfectButton>("buy");
    int bought = 0;
    button.tapped.Add([&] { bought++; });

    for (int i = 0; i < 3; i++)  // each takes two frames
        play.Click("buy");
    EXPECT_EQ(bought, 0) << "it answers a moment after the press";
    play.Seconds(0.3f);
    EXPECT_EQ(bought, 1);
    play.Click("buy");
    button.Click();
    EXPECT_EQ(bought, 2);
    play.Seconds(0.3f);
    EXPECT_EQ(bought, 3);

    button.SetInteractable(false);
    play.Click("buy");
    button.SetInteractable(true);
    play.Click("buy");
    play.Seconds(0.3f);
    EXPECT_EQ(bought, 4);
}

TEST(SpriteRendererButton, OneOfThoseBelowTheFingerTakesTheTap)
{
    Play play(R"(
object camera
    Camera size=5
object left at=(0, 0) layer=13
    CircleCollider2D radius=1
    SpriteRendererButton
object right at=(1, 0) layer=13
    CircleCollider2D radius=1
    SpriteRendererButton
object screen
    Canvas
    object panel
        Rect anchor=FillRight size=(760, 0)
        Image
)");
    std::string taps;
    play.Get<SpriteRendererButton>("left").AddListener([&] { taps += "left "; });
    play.Get<SpriteRendererButton>("right").AddListener([&] { taps += "right "; });
    auto tap = [&](Vec2 world) { play.Click(Camera::Main()->WorldToCanvas(world)); };
    tap({0.5f, 0});  // where both are
    tap({1.5f, 0});
    tap({1.9f, 0});  // below the panel
    tap({-3, 0});
    EXPECT_EQ(taps, "left right ");
}

TEST(NumberCounter, CountsInEvenStepsAndEndsAtTheValue)
{
    Play play("object screen\n    Canvas\n    object number\n        Rect\n        Label\n        NumberCounter "
              "colorOnCount=#ff0000\n");
    auto& counter = play.Get<NumberCounter>("number");
    auto& label = play.Get<Label>("number");
    counter.UpdateText(5, 5, "x");
    EXPECT_EQ(label.Text(), "x5");
    counter.UpdateText(0, 1000, "+", " gold", true, true);
    EXPECT_EQ(label.Text(), "+48 gold");
    play.Seconds(0.6f);
    EXPECT_GT(play.Find("number").LocalScale().x, 1.2f);
    EXPECT_GT(label.GetColor().r, 0.8f);
    play.Seconds(0.6f);
    EXPECT_EQ(label.Text(), "+1000 gold");
    EXPECT_EQ(play.Find("number").LocalScale(), Vec2(1, 1));
    EXPECT_LT(label.GetColor().r, 0.3f) << "it has its own colour back";
    label.SetText("somebody else's");
    play.Seconds(0.5f);
    EXPECT_EQ(label.Text(), "somebody else's");

    // Beyond 32 bits, and a new count in place of the running one.
    counter.UpdateText(0, 9'000'000'000);
    counter.UpdateText(9'000'000'000, 10);
    play.Seconds(1);
    EXPECT_EQ(label.Text(), "10");
}
