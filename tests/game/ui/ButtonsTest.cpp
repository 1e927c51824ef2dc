/*
 * Checks which presses a button answers, how often and in what order, and how a number counts up
 * on a label. The first test feeds bare press times to Intent; the others build a small scene from
 * text, push clicks through Input and run frames until the answers are due. Play::Click returns
 * before a PerfectButton has answered, so the tests run 0.3 s more before they count, while
 * Play::Tap returns with the answer given.
 */
#include "engine/drawing/Camera.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/SpriteRendererButton.h"

#include "tests/Play.h"

TEST(Intent, HearsWhoCanMeanIt)
{
    constexpr double NEVER = PointerEvent::NEVER;
    struct
    {
        const char* who;
        double before,
            changed;  // his last press on something else in this place; when the button began to do what it does
        // Times are in seconds, and heard has one sign for each press, + where it is meant. In the
        // last row the press at 5 comes before the change at 5.2 and counts; those at 5.5 and 6
        // follow it too closely, and the one at 6.5 counts again.
        std::vector<double> presses;
        const char* heard;
    } hands[] = {
        {"comes for it", NEVER, 5, {5.1}, "+"},
        {"clicks twice each time", NEVER, 0, {5, 5.2, 7, 7.4}, "+-+-"},
        {"clicks twice, and soon again", NEVER, 0, {5, 5.2, 6, 6.2, 6.8, 7}, "+-+-+-"},
        {"taps as quickly as he can", NEVER, 0, {5, 5.16, 5.32, 5.48, 5.64, 5.8}, "+--+++"},
        {"taps unevenly", NEVER, 0, {5, 5.43, 5.9, 6.33, 6.8, 7.23}, "+-++++"},
        {"taps calmly", NEVER, 0, {5, 5.5, 6, 6.5}, "++++"},
        {"hammered on something else", 4.9, 5, {5.1, 5.3, 5.5, 5.7, 6, 6.2}, "----++"},
        {"wanted the one that lay here before", 5, 0, {5.3, 6.1}, "-+"},
        {"is surprised by another price", NEVER, 5.2, {5, 5.5, 6, 6.5}, "+--+"},
    };
    for (auto& hand : hands)
    {
        Intent intent;
        std::string heard;
        bool hasChanged = false;
        double before = hand.before;
        for (double now : hand.presses)
        {
            // Change is told once, just before the first press that is later than it, so that
            // Intent hears of things in the order of their times. The flag is set only when the
            // time has come, because && skips the exchange until then.
            if (now > hand.changed && !std::exchange(hasChanged, true))
                intent.Change(hand.changed);
            // Intent gets the time of the press before this one as well, and exchange leaves this
            // press as the one before for the next round. For the row that starts with 4.9 the
            // calls are Press(5.1, 4.9), then Press(5.3, 5.1).
            intent.Press(now, std::exchange(before, now));
            heard += intent.IsMeant() ? '+' : '-';
        }
        EXPECT_EQ(heard, hand.heard) << hand.who;
    }
}

TEST(PerfectButton, TakesOnePressOfANervousFinger)
{
    Play play("object screen\n    Canvas\n    use ui_button buy\n");
    auto& button = play.Get<PerfectButton>("buy");
    int bought = 0;
    button.tapped.Add([&] { bought++; });

    play.Click("buy");
    EXPECT_EQ(bought, 0) << "it answers a moment after the press";
    // With the click above these make three presses in quick succession, which together count as
    // one.
    for (int i = 0; i < 2; i++)  // each click takes two frames
        play.Click("buy");
    play.Seconds(0.3f);
    EXPECT_EQ(bought, 1);
    play.Click("buy");
    // A click made by code doesn't wait as a finger's does. The press above and this call make two
    // answers: one has been given when Click returns, the other follows within 0.3 s.
    button.Click();
    EXPECT_EQ(bought, 2);
    play.Seconds(0.3f);
    EXPECT_EQ(bought, 3);

    // The press made while the button is off is lost. It neither counts later nor makes the next
    // press look like the second of a double click, so the count goes from 3 to 4.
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
    // The name is captured by value, so each action keeps its own hero after show has returned.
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

    chosen.clear();
    // The action puts another in its own place while it is running. The next press began while
    // "third " was still shown, so it must do "third " too, although "fourth " is set by the time
    // the finger is lifted.
    button.SetAction([&, show] { chosen += "third ", show("fourth "); });
    play.Click("cell");
    // Down and Up are pushed apart to hold the finger for ten frames, during which the first press
    // is answered.
    Input::Push({Input::Event::Type::Down, Input::Pointer()});
    play.Frames(10);
    Input::Push({Input::Event::Type::Up, Input::Pointer()});
    play.Seconds(0.3f);
    EXPECT_EQ(chosen, "third third ") << "the second press began before the answer to the first";
}

// Else who recruits one hero and then touches "10x" would pay for ten.
TEST(PerfectButton, WhatWasPressedFirstIsDoneFirst)
{
    // The pauses put the second click both before and after the moment when the first is answered.
    // Each round has a scene of its own, so no press of the last round can count in this one.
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
    // The click takes two frames itself, so the longest pause makes 24 frames from press to press,
    // which is 0.4 s at 60 frames a second.
    for (int pause = 0; pause <= 22; pause++)  // frames in a double click, whose presses are up to 0.4 s apart
    {
        Play play("object screen\n    Canvas\n    use ui_button upgrade\n        PerfectButton costs=true\n");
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
            // The presses are 16 frames apart. Two payments are made already, so at least three of
            // these four must count to reach 5.
            play.Click("upgrade");
            play.Frames(14);
        }
        EXPECT_GE(paid, 5) << "who goes on pressing means it";

        // After this rest the next click stands alone and isn't taken for more of the quick
        // tapping.
        play.Seconds(2);
        paid = 0;
        play.Click("upgrade");
        Input::Push({Input::Event::Type::Down, Input::Pointer()});
        // This single frame is longer than the 0.4 s a double click may take. The press was made
        // before it, so the length of the frame must not turn it into a second payment.
        Application::RunFrame(0.6);  // the machine hangs in the middle of a double click
        Input::Push({Input::Event::Type::Up, Input::Pointer()});
        play.Seconds(0.3f);
        EXPECT_EQ(paid, 1);
    }
}

TEST(PerfectButton, ASecondPressDoesNotPayWithSomethingElse)
{
    for (int pause : {1, 5, 12})  // frames; before and after the first press is answered
    {
        Play play("object screen\n    Canvas\n    use ui_button upgrade\n        PerfectButton costs=true\n");
        auto& button = play.Get<PerfectButton>("upgrade");
        std::string paid, price = "food ";
        button.tapped.Add(
            [&]
            {
                // The first payment writes "food " and leaves "crystals " as the price, so the
                // text shows both how often and with what the player paid.
                paid += std::exchange(price, "crystals ");
                // The price is a local string that the button can't see, so the action itself
                // tells the button that the costs are new.
                button.SetCosts(true, 1);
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
              "PerfectButton costs=true\n    use ui_button other\n        Rect place=(600, 0)\n");
    int bought = 0;
    play.Get<PerfectButton>("buy").tapped.Add([&] { bought++; });
    // Gift and buy lie in the same place and take turns, so a finger that stays where it is hits
    // whichever is shown.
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
        // At the quick pace three taps in a row count for nothing, since each follows the last by
        // about 0.3 s. At the slow one a single tap is lost, even 2 s after the gift was touched.
        for (int i = 0; i < (pace < 1 ? 3 : 1); i++)
            EXPECT_EQ(tap("buy", pace), 0);
        play.Seconds(0.5f);
        for (int i = 1; i <= 5; i++)
            EXPECT_EQ(tap("buy", 0.5f), i) << "he has seen it";
    }
    change(true);
    // His last press was elsewhere, so buy takes the first tap although it has only just appeared.
    // The count goes on from the 5 of the last round, which makes 6.
    tap("other", 0.2f);
    change(false);
    EXPECT_EQ(tap("buy", 0.3f), 6) << "he came for it";
}

TEST(PerfectButton, NobodyPaysWhoStopsAGlidingList)
{
    // The button is 9000 high in a list of 600, so the same point still lies on it after the list
    // has moved.
    Play play("object screen\n    Canvas\n    object list\n        Rect size=(600, 600)\n        ScrollView\n"
              "        use ui_button buy\n            Rect size=(600, 9000)\n            PerfectButton costs=true\n");
    int paid = 0;
    play.Get<PerfectButton>("buy").tapped.Add([&] { paid++; });
    for (bool byWheel : {false, true})
    {
        if (byWheel)
            Input::Push({.type = Input::Event::Type::Wheel, .position = {960, 540}, .wheel = -1});
        else
            play.Drag({960, 700}, {960, 400}, 0.1f);
        // Three frames later the list is still gliding, so the first tap only stops it and the
        // second one pays.
        play.Frames(3);
        play.Tap(Vec2{960, 540});
        EXPECT_EQ(std::exchange(paid, 0), 0) << byWheel;
        play.Tap(Vec2{960, 540});
        EXPECT_EQ(std::exchange(paid, 0), 1) << "he sees what he has stopped at";
    }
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
    // The circles have radius 1 and centres at 0 and 1. The point 0.5 is in both, yet only left
    // hears of it; 1.5 is in right alone. The point 1.9 would be in right too but for the panel,
    // and -3 is in neither.
    tap({0.5f, 0});  // where both pictures are
    tap({1.5f, 0});
    tap({1.9f, 0});  // covered by the panel
    tap({-3, 0});
    EXPECT_EQ(taps, "left right ");

    tap({0, 0});
    play.Frames(5);
    tap({0, 0});  // the second press of a double click
    EXPECT_EQ(taps, "left right left ");
}

TEST(NumberCounter, CountsInEvenStepsAndEndsAtTheValue)
{
    Play play("object screen\n    Canvas\n    object number\n        Rect\n        Label\n        NumberCounter "
              "colorOnCount=#ff0000\n");
    auto& counter = play.Get<NumberCounter>("number");
    auto& label = play.Get<Label>("number");
    // From 5 to 5 there is nothing to count, so the text is there at once.
    counter.UpdateText(5, 5, "x");
    EXPECT_EQ(label.Text(), "x5");
    counter.UpdateText(0, 1000, "+", " gold", true, true);
    // No frame has run yet: UpdateText takes the first step itself, so the label doesn't show the
    // old text until the next frame.
    EXPECT_EQ(label.Text(), "+48 gold");
    play.Seconds(0.6f);
    EXPECT_GT(play.Find("number").LocalScale().x, 1.2f);
    EXPECT_GT(label.GetColor().r, 0.8f);
    play.Seconds(0.6f);
    EXPECT_EQ(label.Text(), "+1000 gold");
    EXPECT_EQ(play.Find("number").LocalScale(), Vec2(1, 1));
    EXPECT_LT(label.GetColor().r, 0.3f) << "it has its own colour back";
    // Once the count has ended the counter must leave the label alone, or it would write over this
    // text.
    label.SetText("somebody else's");
    play.Seconds(0.5f);
    EXPECT_EQ(label.Text(), "somebody else's");

    // The number is larger than 32 bits, and a new count replaces the running one.
    counter.UpdateText(0, 9'000'000'000);
    counter.UpdateText(9'000'000'000, 10);
    play.Seconds(1);
    EXPECT_EQ(label.Text(), "10");
}
