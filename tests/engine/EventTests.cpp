/*
 * Checks what an Event promises while its listeners change or fail: who is heard in a raise that
 * adds a listener, when a subscription ends, and what an exception from one listener does to the
 * next.
 */
#include "engine/core/Event.h"

#include <gtest/gtest.h>

namespace
{
struct Listener : Referable
{
    int heard = 0;
    void OnRaised() { ++heard; }
};
}

TEST(Event, ListenersMayComeAndGoDuringARaise)
{
    Event<int> event;
    std::string order;
    Subscription late;
    Subscription first = event.Add(
        [&](int)
        {
            order += "a";
            if (order == "a")
                late = event.Add([&](int) { order += "c"; });
        });
    Subscription second = event.Add([&](int) { order += "b"; });
    event.Raise(1);
    EXPECT_EQ(order, "ab");
    second.End();
    event.Raise(1);
    // The first raise added c, which had to wait for this one; b has ended, and order is "aba"
    // when the first listener asks, so no second c is added.
    EXPECT_EQ(order, "abac");
}

TEST(Event, EndsWithItsOwner)
{
    Event<> event;
    {
        Listener listener;
        event.Add(&listener, &Listener::OnRaised);
        event.Add(&listener, &Listener::OnRaised);
        event.Raise();
        event.Remove(&listener, &Listener::OnRaised);
        event.Raise();
        // Two additions count twice in the first raise; Remove takes away one of them, so the
        // second raise adds one more.
        EXPECT_EQ(listener.heard, 3);
        EXPECT_TRUE(event.HasListeners());
    }
    EXPECT_FALSE(event.HasListeners());
    event.Raise();
}

TEST(Event, AFailureIsLoggedAndTheNextListenerRuns)
{
    Event<> event;
    std::string log;
    auto listening = Log::Listen([&](const LogEntry& entry) { log = entry.message + entry.stackTrace; });
    bool reached = false;
    auto first = event.Add([] { throw std::runtime_error("broken"); });
    auto second = event.Add([&] { reached = true; });
    event.Raise();
    EXPECT_TRUE(reached);
    EXPECT_NE(log.find("broken"), log.npos);
    EXPECT_THROW(event.RaiseOrThrow(), std::runtime_error);
}
