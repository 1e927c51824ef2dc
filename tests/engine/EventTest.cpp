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
    EXPECT_EQ(log, "ab");
    event.Raise();
    EXPECT_EQ(log, "abac");
}
