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

    play.Click("buy");
    EXPECT_EQ(bought, 0) << "it answers a moment after the press";
    for (int i = 0; i < 2; i++)  // each click takes two frames
        play.Click("buy");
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

TEST(PerfectButton, DoesWhatItShowedWhenItWasPressed)
{
    Play play("object screen\n    Canvas\n    use ui_button cell\n");
    auto& button = play.Get<PerfectButton>("cell");
    std::string chosen;
    auto show = [&](const char* hero) { button.SetAction([&chosen, hero] { chosen += hero; }); };
    show("first ");
    play.Click("cell");
    show("second ");  // as in a list that scrolls on
    play.Seconds(0.3f);
    EXPECT_EQ(chosen, "first ");
    play.Click("cell");
    play.Seconds(0.3f);
    button.Click();
    EXPECT_EQ(chosen, "first second second ");
}

// Else who recruits one hero and then touches "10x" would pay for ten.
TEST(PerfectButton, WhatWasPressedFirstIsDoneFirst)
{
    for (int pause = 0; pause < 8; pause++)
    {
        Play play("object screen\n    Canvas\n    use ui_button recruit\n    object ten\n        Rect place=(600, 0)\n"
                  "        Image\n        Button\n");
        std::string done;
        for (const char* name : {"recruit", "ten"})
            play.Get<Button>(name).tapped.Add([&done, name] { done += name; });
        play.Click("recruit");
        play.Frames(pause);
        play.Click("ten");
        play.Seconds(0.3f);
        EXPECT_EQ(done, "recruitten") << pause;
    }
}

TEST(PerfectButton, NobodyPaysAPriceThatHeHasNotRead)
{
    for (int pause = 0; pause <= 22; pause++)  // frames in a double click, whose presses are up to 0.4 s apart
    {
        Play play("object screen\n    Canvas\n    use ui_button upgrade\n        PerfectButton pays=true\n");
        int paid = 0;
        play.Get<PerfectButton>("upgrade").tapped.Add([&] { paid++; });
        play.Click("upgrade");
        play.Frames(pause);
        Input::Push({Input::Event::Type::Down, Input::Pointer()});
        play.Frames(10);
        Input::Push({Input::Event::Type::Up, Input::Pointer()});
        play.Seconds(0.3f);
        EXPECT_EQ(paid, 1) << pause;
        play.Tap("upgrade");
        EXPECT_EQ(paid, 2) << "it goes on";
        for (int tap = 0; tap < 4; tap++)
        {
            play.Click("upgrade");
            play.Frames(14);
        }
        EXPECT_GE(paid, 5) << "who goes on pressing means it";
    }
}

TEST(PerfectButton, ASecondPressDoesNotPayWithSomethingElse)
{
    for (int pause : {1, 5, 12})  // frames; before and after the first press is answered
    {
        Play play("object screen\n    Canvas\n    use ui_button upgrade\n        PerfectButton caution=1\n");
        auto& button = play.Get<PerfectButton>("upgrade");
        std::string paid, price = "food ";
        button.tapped.Add(
            [&]
            {
                paid += std::exchange(price, "crystals ");
                button.ChangeMeaning();
            });
        play.Click("upgrade");
        play.Frames(pause);
        Input::Push({Input::Event::Type::Down, button.Rect().WorldBox().Centre()});
        play.Frames(10);
        Input::Push({Input::Event::Type::Up, Input::Pointer()});
        play.Seconds(0.3f);
        EXPECT_EQ(paid, "food ") << pause;
        play.Seconds(1);
        play.Tap("upgrade");
        EXPECT_EQ(paid, "food crystals ");
    }
}

TEST(PerfectButton, NobodyPaysWhoTapsOnWhereAGiftWas)
{
    Play play("object screen\n    Canvas\n    use ui_button gift\n    use ui_button buy off\n        "
              "PerfectButton caution=3\n    use ui_button other\n        Rect place=(600, 0)\n");
    int bought = 0;
    play.Get<PerfectButton>("buy").tapped.Add([&] { bought++; });
    auto change = [&](bool isFree)
    {
        play.Find("gift").SetActive(isFree);
        play.Find("buy").SetActive(!isFree);
    };
    auto tap = [&](const char* what, float pause)
    {
        play.Click(what);
        play.Seconds(pause);
        return bought;
    };
    for (float pace : {0.3f, 2.0f})
    {
        SCOPED_TRACE(pace);
        bought = 0;
        change(true);
        tap("gift", pace);
        change(false);
        for (int i = 0; i < (pace < 1 ? 5 : 1); i++)
            EXPECT_EQ(tap("buy", pace), 0);
        play.Seconds(0.5f);
        for (int i = 1; i <= 5; i++)
            EXPECT_EQ(tap("buy", 0.3f), i) << "he has seen it, and may be as quick as he likes";
    }
    change(true);
    tap("other", 0.2f);
    change(false);
    EXPECT_EQ(tap("buy", 0.3f), 6) << "he came for it";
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
    play.Frames();   // the test before may have ended with a tap
    tap({0.5f, 0});  // where both pictures are
    tap({1.5f, 0});
    tap({1.9f, 0});  // covered by the panel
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

    // The number is larger than 32 bits, and a new count replaces the running one.
    counter.UpdateText(0, 9'000'000'000);
    counter.UpdateText(9'000'000'000, 10);
    play.Seconds(1);
    EXPECT_EQ(label.Text(), "10");
}
