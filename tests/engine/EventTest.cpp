/*
 * Raises events whose listeners destroy the owner, stop one another, add more or expire, and
 * compares what was called by a log or a use count.
 */
#include "engine/base/Event.h"

#include "tests/Common.h"

TEST(EventTest, ListenersMayDestroyTheEventsOwnerWhileTheyAreCalled)
{
    std::string log;
    auto event = std::make_unique<Event<int>>();
    event->Add(
        [&](int i)
        {
            event.reset();
            log += fmt::format("a{} ", i);
        });
    event->Add([&](int i) { log += fmt::format("b{} ", i); });
    event->Raise(1);
    EXPECT_EQ(log, "a1 b1 ");
}

TEST(EventTest, AllWhoListenedHearItWhereTheyAskForThat)
{
    std::string log;
    Event<> event;
    EventHandle last;
    event.Add(
        [&]
        {
            log += "a";
            last.Stop();
            event.Add([&] { log += "c"; });
        });
    last = event.Add([&] { log += "b"; });
    event.RaiseToAll();
    // b is heard although a has stopped it, and c, added during the call, must wait for the next
    // Raise.
    EXPECT_EQ(log, "ab");
    event.Raise();
    EXPECT_EQ(log, "abac");
}

TEST(EventTest, ForgetsWhoHasLeftThoughNobodyRaisesIt)
{
    struct Guest : std::enable_shared_from_this<Guest>
    {
        bool HasLeft() const { return false; }
    };
    Event<> event;
    auto luggage = std::make_shared<int>();
    // Each guest dies with its statement while HasLeft still says false; if Add never cleared up,
    // a hundred copies of luggage would stay.
    for (int i = 0; i < 100; i++)
        event.Add(*std::make_shared<Guest>(), [luggage] {});
    EXPECT_LT(luggage.use_count(), 10);
}
