/*
 * Drives the on-screen joystick with made-up pointer events and compares the steering it reports
 * with where its ring, knob and arrow are drawn. The fixture builds one canvas with the joystick
 * and reads the steering through InputManager. A typical test presses, drags and releases, with a
 * frame after each event, and some change the scene or the input while the finger is still down.
 */
#include "engine/drawing/Camera.h"
#include "game/core/GameStateMessages.h"
#include "game/ui/InputManager.h"

#include "tests/Play.h"

namespace
{
using Type = Input::Event::Type;

struct JoystickTest : testing::Test
{
    // Must stay the first member: the two references below look up objects that exist only once
    // the play is built.
    Play play{"object canvas\n"
              "    Canvas\n"
              "    InputManager joystick=joystick\n"
              "    use joystick_tutorial joystick\n"};
    IVector3Input& input = *InputManager::Instance().MovementInput();
    RectTransform& ring = play.Get<RectTransform>("ring");

    // Runs a frame for each event, so that a press and the drag after it are never handled
    // together.
    void Move(Type type, Vec2 position)
    {
        Input::Push({type, position});
        play.Frames(1);
    }
    Vec2 Knob() { return play.Get<RectTransform>("knob").Place(); }
    static void ExpectNear(Vec2 found, Vec2 expected)
    {
        EXPECT_NEAR(found.x, expected.x, 0.01f);
        EXPECT_NEAR(found.y, expected.y, 0.01f);
    }
};
}

TEST_F(JoystickTest, TheKnobFollowsTheFingerFromWhereItWentDown)
{
    play.Frames(1);
    // The resting place, to which the ring must return after the release.
    Box home = ring.WorldBox();
    play.Click({500, 400});
    EXPECT_TRUE(play.Find("hint").IsActive()) << "a tap steers nobody";
    Move(Type::Down, {500, 400});
    EXPECT_EQ(ring.WorldBox().Centre(), (Vec2{500, 400}));
    EXPECT_FALSE(play.Find("hint").IsActive());
    ExpectNear(input.Input(), {0, 0});

    Move(Type::Move, {520, 400});  // still in the dead zone
    ExpectNear(input.Input(), {0, 0});
    ExpectNear(Knob(), {0, 0});
    EXPECT_FALSE(play.Find("arrow").IsActive());
    Move(Type::Move, {560, 400});
    // The steering is a direction of length 1, however far the knob is out: the offset (60, 0)
    // gives (1, 0) and the offset (0, 500) gives (0, 1), while the knob itself stops at 120.
    ExpectNear(input.Input(), {1, 0});
    ExpectNear(Knob(), {60, 0});
    Move(Type::Move, {500, 900});  // beyond the rim, and outside the joystick's area
    ExpectNear(input.Input(), {0, 1});
    ExpectNear(Knob(), {0, 120});
    EXPECT_NEAR(play.Find("arrow").LocalRotation(), 0, 0.01f);

    Move(Type::Up, {500, 900});
    ExpectNear(input.Input(), {0, 0});
    EXPECT_EQ(ring.WorldBox(), home);
    EXPECT_FALSE(play.Find("hint").IsActive());
    play.Add("object next\n    Canvas\n    use joystick_tutorial next_joystick\n");
    play.Frames(1);
    EXPECT_FALSE(play.Find("next_joystick").Find("hint")->IsActive()) << "the player knows by now";
}

TEST_F(JoystickTest, TheArrowIsSeenAlsoNearTheScreensEdge)
{
    play.Frames(1);
    auto& tip = play.Get<RectTransform>("tip");
    // One unit wider than a 1920 by 1080 screen on each side, which leaves room for rounding.
    Box screen{{-1, -1}, {1922, 1082}};
    for (Vec2 ring : {Vec2{184, 184}, Vec2{90, 90}, Vec2{600, 400}})
        for (float way = 0; way < 360; way += 45)
        {
            Move(Type::Down, ring);
            Move(Type::Move, ring + Rotate({60, 0}, way));
            Box box = tip.WorldBox();
            EXPECT_TRUE(screen.Contains(box.min) && screen.Contains(box.Max())) << ring.x << " " << way;
            // Projects the tip's offset from the pressed point onto the drag's direction. An arrow
            // pushed back into the screen must still lie more than 30 units that way, or it would
            // point wrongly.
            EXPECT_GT(Dot(box.Centre() - ring, Rotate({1, 0}, way)), 30);
            Move(Type::Up, ring);
        }
}

TEST_F(JoystickTest, TheRingDoesNotCoverASignThatIsTapped)
{
    play.Add("object camera\n"
             "    Camera\n"
             "object sign at=(-1, -1) layer=Clickable\n"
             "    BoxCollider2D size=(2, 2)\n");
    play.Frames(1);
    Box home = ring.WorldBox();
    Vec2 sign = Camera::Main()->WorldToCanvas({-1, -1});
    Move(Type::Down, sign);
    // The press may still turn out to be a tap on the sign, so unlike on empty ground the ring
    // stays at home for now.
    EXPECT_EQ(ring.WorldBox(), home);
    Move(Type::Move, sign + Vec2{0, 60});
    ExpectNear(ring.WorldBox().Centre(), sign);  // the ring only moves there with the drag
    ExpectNear(input.Input(), {0, 1});
}

TEST_F(JoystickTest, AFingerThatWaitsForTheViewSteersOnceItIsFree)
{
    // Covers the whole canvas and, with its Button, takes the press away from the joystick.
    auto& blocker = play.Add("object blocker\n"
                             "    Rect anchor=Fill\n"
                             "    Image\n"
                             "    Button\n",
                             &play.Find("canvas"));
    play.Frames(1);
    Move(Type::Down, {500, 400});
    Move(Type::Move, {600, 400});
    ExpectNear(input.Input(), {0, 0});
    blocker.SetActive(false);
    play.Frames(1);
    // No new event was sent: the held finger alone must start the steering. It is measured from
    // where it went down, so (600, 400) less (500, 400) gives (1, 0).
    ExpectNear(input.Input(), {1, 0});
    Move(Type::Move, {500, 500});
    ExpectNear(input.Input(), {0, 1});
    Move(Type::Up, {500, 500});
    ExpectNear(input.Input(), {0, 0});
}

TEST_F(JoystickTest, SwitchedOffWhileItIsHeldItLetsGoUntilItIsBack)
{
    play.Frames(1);
    Box home = ring.WorldBox();
    Move(Type::Down, {500, 400});
    Move(Type::Move, {600, 400});
    input.Disable();
    play.Frames(2);
    ExpectNear(input.Input(), {0, 0});
    EXPECT_EQ(ring.WorldBox(), home);
    input.Enable();
    play.Frames(1);
    // The finger never left the screen, so its old starting point still counts and no second press
    // is needed.
    ExpectNear(input.Input(), {1, 0});
}

TEST_F(JoystickTest, TheBackKeyIsToldOncePerPress)
{
    int presses = 0;
    auto registry = Messenger::Subscribe<GameStateChangedMessage>(
        [&](const GameStateChangedMessage& message)
        { presses += message.GameStateEventType == GameStateEventType::PressBackKey; });
    play.Press(Key::Escape);
    // Further frames would show a press that is told again and again.
    play.Frames(5);
    EXPECT_EQ(presses, 1);
}
