/*
 * Checks messages, singletons and the stopping of time, which all rest on state shared by the
 * whole program. Handlers write what they hear into a string, so one comparison shows both who was
 * called and in what order. Objects are really removed only at the end of a frame, so the tests
 * run that step by hand before they look for what is gone.
 */
#include "engine/app/Time.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"

#include "tests/Common.h"

namespace
{
struct Ping
{
    int number;
};

struct ServiceTest : testing::Test
{
    // Singletons and the time scale would otherwise live on into the next test.
    void TearDown() override
    {
        World::Clear();
        Time::Reset();
    }
};
struct MessengerTest : ServiceTest
{
    std::string log;
    // Logs the name and the number, as "c1 " for the listener c and Ping 1. The caller keeps the
    // returned registry, with which it can end the subscription.
    MessageRegistry Listen(char name)
    {
        return Messenger::Subscribe<Ping>([this, name](const Ping& ping)
                                          { log += name + std::to_string(ping.number) + " "; });
    }
};
using SingletonTest = ServiceTest;
using GameManagerTest = ServiceTest;

class Clerk : public SceneSingleton<Clerk>
{
public:
    // Goes up on creation and down on destruction, so 0 on a rejected second one shows that
    // OnCreated never ran.
    int begun = 0;

protected:
    void OnCreated() override { begun++; }  // doesn't call the base class
    void OnDestroyed() override { begun--; }
};

// Listens to pings, and has a task that still runs when the component is destroyed.
class Sleeper : public Component
{
public:
    std::string heard;
    bool mayWake = false;

    void Hear(const Ping& ping) { heard += std::to_string(ping.number) + " "; }
    Task<> Sleep()
    {
        co_await Until([this] { return mayWake; });
    }

protected:
    void OnCreated() override
    {
        _pings = Messenger::Subscribe(*this, &Sleeper::Hear);
        _again = Messenger::Subscribe<Ping>(*this, [this](auto&) { heard += "again "; });
    }
    // Publishes in the midst of its own destruction; neither of its two subscriptions may hear
    // this Ping 2.
    void OnDestroyed() override { Messenger::Publish(Ping{2}); }

private:
    MessageRegistry _pings, _again;
};
class Keeper : public PersistentSingleton<Keeper>
{
};
}

TEST_F(MessengerTest, CallsHandlersInOrderWhileTheyComeAndGo)
{
    MessageRegistry late, b;
    auto a = Messenger::Subscribe<Ping>(
        [&](const Ping& ping)
        {
            log += "a ";
            // b is next in line but must no longer be called for this very message. The listener
            // added below has to wait for the next one, so l first appears with Ping 2.
            b.Dispose();
            if (ping.number == 1)
                late = Listen('l');
        });
    b = Listen('b');
    auto c = Listen('c');
    Messenger::Publish(Ping{1});
    EXPECT_EQ(log, "a c1 ");
    Messenger::Publish(Ping{2});
    EXPECT_EQ(log, "a c1 a c2 l2 ");
}

TEST_F(MessengerTest, AnErrorReachesThePublisherAndEndsThePublishing)
{
    auto bad = Messenger::Subscribe<Ping>([](const Ping&) { throw std::runtime_error("no"); });
    auto next = Listen('n');
    EXPECT_THROW(Messenger::Publish(Ping{1}), std::runtime_error);
    bad.Dispose();
    // The error must leave the messenger usable: n missed Ping 1 but hears this one.
    Messenger::Publish(Ping{2});
    EXPECT_EQ(log, "n2 ");
}

TEST_F(SingletonTest, FindsTheSceneOneElseMakesOneAndRemovesASecond)
{
    EXPECT_EQ(Clerk::Existing(), nullptr);
    auto& made = Clerk::Instance();
    EXPECT_EQ(made.Object().Name(), "[Singleton]Clerk");
    // The second one goes together with the object that bears it, while the first stays the
    // instance.
    auto& second = SceneObject::Create("second");
    EXPECT_EQ(second.Add<Clerk>().begun, 0) << "it never begins";
    Ref<SceneObject> ref = second;
    World::RunEndOfFrame();
    EXPECT_FALSE(ref);
    EXPECT_EQ(made.begun, 1);
    EXPECT_EQ(&Clerk::Instance(), &made);
}

TEST_F(SingletonTest, APersistentOneStaysWhenTheSceneChanges)
{
    SceneObject::Create("any").Add<Keeper>();
    auto& keeper = Keeper::Instance();
    auto& clerk = Clerk::Instance();
    Ref<Clerk> old = clerk;
    World::Replace(std::make_unique<Scene>(), nullptr);
    World::RunEndOfFrame();
    EXPECT_EQ(&Keeper::Instance(), &keeper);
    EXPECT_EQ(keeper.Object().Name(), "[PersistentSingleton] Keeper");
    EXPECT_FALSE(old);
    // The old clerk went with its scene, so this call makes a new one in the new scene.
    EXPECT_TRUE(Clerk::Instance().Object().IsActiveInHierarchy());
}

TEST_F(GameManagerTest, TimeStandsStillWhileAnybodyAsksForIt)
{
    int stops = 0;
    auto registry = Messenger::Subscribe<GameStateChangedMessage>(
        [&](const GameStateChangedMessage& m)
        {
            stops += m.GameStateEventType == GameStateEventType::GameFlowStopped;
            // The first stop is told while time still runs; at the second, time already stands
            // still because of the first.
            EXPECT_EQ(Time::Scale(), stops == 2 ? 0 : 1);  // listeners hear of a stop before time stops
        });
    auto& game = GameManager::Instance();
    game.StopGameFlow();
    game.StopGameFlow();
    game.ContinueGameFlow();
    EXPECT_EQ(Time::Scale(), 0);
    game.ContinueGameFlow();
    // One continue too many must not count below zero, or the single stop that follows would fail
    // to halt time.
    game.ContinueGameFlow();
    EXPECT_EQ(Time::Scale(), 1);
    game.StopGameFlow();
    EXPECT_EQ(Time::Scale(), 0);
    EXPECT_EQ(stops, 3);
}

TEST_F(MessengerTest, ADestroyedComponentHearsNothingThoughATaskHoldsIt)
{
    auto& object = SceneObject::Create("bed");
    auto& sleeper = object.Add<Sleeper>();
    // Keeps the memory of the component alive past its destruction, so its text can still be read
    // below.
    auto keep = sleeper.shared_from_this();
    auto sleep = sleeper.Sleep();
    Messenger::Publish(Ping{1});
    object.Destroy();
    World::RunEndOfFrame();
    Messenger::Publish(Ping{3});
    EXPECT_EQ(sleeper.heard, "1 again ");
    sleeper.mayWake = true;
    // The sleeping task is only looked at again when waiting tasks run, and it must finish
    // although its object is gone.
    Time::BeginFrame(0.1);
    Tasks::RunWaiting();
    EXPECT_TRUE(sleep.IsDone());
}
