/*
 * Tests the tweens that move, scale, rotate and fade objects over time, with their callbacks,
 * chains and loops. Time passes only when a test calls the fixture's Frame, so each value can be
 * worked out from the seconds passed so far. Callbacks mostly raise one shared counter, which
 * tells whether and how often a tween has completed. The last test starts tweens from content
 * rather than from code.
 */
#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "engine/drawing/AutoTween.h"
#include "engine/drawing/Colored.h"
#include "engine/objects/Registry.h"

#include "tests/Common.h"

namespace
{
class Dye : public Component, public IColored
{
public:
    Color color;
    Color GetColor() const override { return color; }
    void SetColor(Color to) override { color = to; }
};
// Being a canvas is all it does: tweens of objects below it go by real time.
class Paper : public Component, public ICanvas
{
};
class Bell : public Component
{
public:
    int rings = 0;
    void Describe(Fields& f) override
    {
        f.Action("Ring", [this] { rings++; });
    }
};

struct TweenTest : testing::Test
{
    SceneObject* object = nullptr;
    int done = 0;

    void SetUp() override
    {
        Time::Reset();
        Time::SetScale(1);
        // Drops errors counted earlier, so that a test sees only its own.
        Log::TakeErrorCount();
        object = &SceneObject::Create("moved");
    }
    void TearDown() override
    {
        World::Clear();
        Tweens::Clear();
        Time::Reset();
    }
    // One frame in the order the tests rely on: the clock moves first, then the tweens, and
    // destroyed objects go last. A tween can thus still run in the frame in which its object is
    // destroyed.
    void Frame(double seconds)
    {
        Time::BeginFrame(seconds);
        Tweens::Run();
        World::RunEndOfFrame();
    }
    std::function<void()> Count()
    {
        return [this] { done++; };
    }
};
}

TEST_F(TweenTest, RunsFromWhereTheObjectWasAtTheCallAndEndsExactly)
{
    Tweens::Move(*object, {4, 8}, 0.2f).SetEase(Ease::Linear).OnComplete(Count());
    Tweens::Call(*object, 0, Count());
    EXPECT_EQ(done, 0);  // OnComplete never runs inside the call, not even without a duration
    Frame(0.05);
    EXPECT_EQ(done, 1);
    // A quarter of 0.2 seconds has passed, so x is 4 / 4 = 1. After the next frame y is half of 8.
    EXPECT_NEAR(object->Position().x, 1, 1e-4);
    Frame(0.05);
    EXPECT_NEAR(object->Position().y, 4, 1e-4);
    Frame(0.1);
    EXPECT_EQ(done, 2);
    // Compared without tolerance: the end is set exactly, not added up from steps.
    EXPECT_EQ(object->Position(), (Vec2{4, 8}));
}

TEST_F(TweenTest, GoesByTheGamesTimeInTheWorldAndByRealTimeOnTheCanvas)
{
    auto& canvas = SceneObject::Create("canvas");
    canvas.Add<Paper>();
    auto& label = SceneObject::Create("label", &canvas);
    Tweens::Move(*object, {1, 0}, 0.1f);
    Tweens::MoveLocal(label, {1, 0}, 0.1f);
    // Stops the game's time only. The label lies below a canvas and arrives, while the object's
    // tween waits.
    Time::SetScale(0);
    Frame(0.1);
    object->SetPosition({7, 7});  // a paused tween leaves alone what others do meanwhile
    Frame(0.1);
    EXPECT_EQ(label.LocalPosition().x, 1);
    EXPECT_EQ(object->Position().x, 7);
    Time::SetScale(1);
    Frame(0.1);
    Frame(0.1);
    // The end was fixed at the call and is not shifted by the move to 7.
    EXPECT_EQ(object->Position().x, 1);
}

TEST_F(TweenTest, RunsOnWhileSwitchedOffAndDiesWithItsObjectOrUse)
{
    auto& child = SceneObject::Create("child", object);
    auto start = [&](SceneObject& owner) { return Tweens::Call(owner, 0.05f, Count()); };
    start(child);
    object->SetActive(false);
    Frame(0.06);
    EXPECT_EQ(done, 1);

    auto tween = start(child);
    // Ending the use of the parent reaches the tweens of its children.
    object->EndUse();
    EXPECT_FALSE(tween.IsRunning());
    Frame(0.06);
    start(child);
    object->Destroy();
    // Too short for the tween's 0.05 seconds, but enough for the object to be removed at the end
    // of the frame.
    Frame(0.01);
    Frame(0.06);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, KillingNeverCompletesAndCompletingDoesSoAtOnce)
{
    auto& child = SceneObject::Create("child", object);
    auto move = Tweens::MoveLocal(child, {2, 0}, 1).OnComplete(Count());
    auto wait = Tweens::Call(*object, 1, Count());
    // Concerns the object's own tweens only; the child's goes on. KillBelow further down takes the
    // children as well.
    Tweens::KillOf(*object);
    EXPECT_TRUE(move.IsRunning());
    EXPECT_FALSE(wait.IsRunning());
    move.Complete();
    // Completing a second time does nothing, so the callback has run once.
    move.Complete();
    EXPECT_EQ(done, 1);
    EXPECT_EQ(child.LocalPosition().x, 2);
    Tweens::Call(child, 1, Count());
    Tweens::KillBelow(*object);
    Frame(2);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, LoopsThereAndBackAndChains)
{
    auto chain = Tweens::Scale(*object, {3, 3}, 0.1f)
                     .SetEase(Ease::Linear)
                     .SetLoops(2, true)
                     .Then([&] { return Tweens::Rotate(*object, 720, 0.1f).OnComplete(Count()); });
    Frame(0.075);
    // The scale goes from 1 to 3 and back, 0.1 seconds each way. At 0.075 it is 1 + 2 * 0.75 =
    // 2.5, and at 0.125, a quarter of the way back, 3 - 2 * 0.25 = 2.5 again.
    EXPECT_NEAR(object->LocalScale().x, 2.5f, 1e-3);
    Frame(0.05);
    EXPECT_NEAR(object->LocalScale().x, 2.5f, 1e-3);
    Frame(0.1);
    EXPECT_EQ(object->LocalScale().x, 1);
    // The handle stands for the whole chain, so it still runs while the follower does.
    EXPECT_TRUE(chain.IsRunning());
    Frame(0.1);
    // Full turns are kept, not reduced to 0.
    EXPECT_EQ(object->LocalRotation(), 720);
    EXPECT_EQ(done, 1);

    auto dropped = Tweens::Call(*object, 0, nullptr).Then([&] { return Tweens::Call(*object, 0.1f, Count()); });
    Frame(0.01);
    // The first link is over by now, so this has to stop the follower it started.
    dropped.Kill();
    Frame(0.1);
    Frame(0.1);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, ADelayedOneStartsFromWhatItFindsThen)
{
    Tweens::Jump(*object, {2, 0}, 5, 0.1f).SetEase(Ease::Linear).SetDelay(0.1f);
    Frame(0.05);
    object->SetPosition({1, 0});
    Frame(0.1);
    // The jump began at 0.1 from (1, 0) and is halfway at 0.15, at its full height of 5. From the
    // place at the call, x would be 1.
    EXPECT_NEAR(object->Position().x, 1.5f, 1e-3);
    EXPECT_NEAR(object->Position().y, 5, 1e-3);
}

TEST_F(TweenTest, PunchAndShakeEndWhereTheyBegan)
{
    object->SetLocalScale({-2, 2});
    Tweens::Punch(*object, 0.2f, 0.1f).SetEase(Ease::Linear);
    Frame(0.05);
    // The punch is a share of the scale, -2 * 1.2, so a mirrored object stays mirrored.
    EXPECT_NEAR(object->LocalScale().x, -2.4f, 1e-3);
    Frame(0.1);
    EXPECT_EQ(object->LocalScale(), (Vec2{-2, 2}));
    Tweens::Shake(*object, 0.5f, 0.1f);
    Frame(0.05);
    EXPECT_GT(Distance(object->LocalScale(), {-2, 2}), 0.01f);
    EXPECT_LE(Distance(object->LocalScale(), {-2, 2}), 0.36f);
    Frame(0.1);
    EXPECT_EQ(object->LocalScale(), (Vec2{-2, 2}));
}

TEST_F(TweenTest, CallbacksMayStartKillAndThrow)
{
    Tween victim;
    // The victim is due in the same frame but comes later, so it can still be stopped. What the
    // callback starts waits for the next frame, and its exception is counted as an error without
    // stopping the tweens.
    Tweens::Call(*object, 0.1f,
                 [&]
                 {
                     victim.Kill();
                     Tweens::Call(*object, 0, Count());
                     throw std::runtime_error("expected");
                 });
    victim = Tweens::Call(*object, 0.1f, Count());
    Frame(0.1);
    EXPECT_EQ(done, 0);
    Frame(0.01);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(Log::TakeErrorCount(), 1);
}

TEST_F(TweenTest, EasesRunFromEndToEnd)
{
    for (Ease ease : AllOf<Ease>())
    {
        EXPECT_EQ(ApplyEase(ease, 0), 0) << ToText(ease);
        EXPECT_EQ(ApplyEase(ease, 1), 1) << ToText(ease);
        // Just beside the ends the value must be close to them, so no ease jumps there.
        EXPECT_NEAR(ApplyEase(ease, 0.0001f), 0, 0.02f) << ToText(ease);
        EXPECT_NEAR(ApplyEase(ease, 0.9999f), 1, 0.02f) << ToText(ease);
    }
    EXPECT_NEAR(ApplyEase(Ease::OutQuad, 0.5f), 0.75f, 1e-6);
    EXPECT_NEAR(ApplyEase(Ease::InOutCubic, 0.25f), 0.0625f, 1e-6);
    EXPECT_GT(ApplyEase(Ease::OutBack, 0.6f), 1);

    // A key holds a time, a value and slopes, the last one being the slope with which the curve
    // leaves it. At 0.5 the values give 0.5 and the slope adds 4 * 0.125, which makes 1. Outside
    // the keys the curve keeps its end values.
    Curve bump{{{0, 0, 0, 4}, {1, 1, 0, 0}, {2, 0, 0, 0}}};
    EXPECT_EQ(bump.At(-1), 0);
    EXPECT_EQ(bump.At(1), 1);
    EXPECT_EQ(bump.At(1.5f), 0.5f);
    EXPECT_EQ(bump.At(0.5f), 1);
    EXPECT_EQ(bump.At(3), 0);
}

TEST_F(TweenTest, ContentStartsThemWithTheObject)
{
    Components::Register<AutoTween>("AutoTween");
    Components::Register<Bell>("Bell");
    Components::Register<Dye>("Dye");
    auto& made = Templates::InstantiateText(
        "object warning\n"
        "    Bell\n"
        "    Dye\n"
        "    AutoTween from={scale=(0, 0) alpha=0} to={scale=(1, 1) alpha=1} seconds=0.1 ease=Linear\n"
        "        finished=(self.Ring)\n");
    for (int use = 1; use <= 2; use++)
    {
        // The starting values are in place before any frame has run, also after switching the
        // object off and on, which starts the tween anew.
        EXPECT_EQ(made.LocalScale().x, 0);
        Frame(0.05);
        EXPECT_NEAR(made.Get<Dye>()->color.a, 0.5f, 1e-3);
        Frame(0.06);
        EXPECT_EQ(made.LocalScale().x, 1);
        // The action runs once for each use.
        EXPECT_EQ(made.Get<Bell>()->rings, use);
        made.SetActive(false);
        made.SetActive(true);
    }
    EXPECT_EQ(Log::TakeErrorCount(), 0);
}
