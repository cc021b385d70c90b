/*
 * Finds the running event of a rotation from the clock alone, and builds the state it starts with.
 * RolledOver returns a new state and leaves the old one as it is. The levels of the value packs
 * pass from one to the other, moved by whether the last pack was bought.
 */
#include "progression/events/TimedEventState.h"

#include "progression/events/EventProgression.h"
#include "progression/events/TimedEvent.h"

REGISTER_TYPE(TimedEventState)

TimedEvent* TimedEventState::CurrentEvent(const std::vector<Ref<TimedEvent>>& eventOrder) const
{
    const bool exists = isUnlocked && currentEventIndex >= 0 && currentEventIndex < int(eventOrder.size());
    return exists ? eventOrder[currentEventIndex].Get() : nullptr;
}

int TimedEventState::PackLevel(const TimedEvent& event) const
{
    const auto level = eventValuePackLevels.find(event.Name());
    // An event without a recorded level starts at 0. The clamp also covers levels recorded when it
    // had more packs.
    return event.ClampPackLevel(level == eventValuePackLevels.end() ? 0 : level->second);
}

TimedEventState TimedEventState::RolledOver(std::int64_t nowTs, const std::vector<Ref<TimedEvent>>& eventOrder) const
{
    // Starts from the defaults, so points, claims, VIP and didPurchasePack are reset. Only the
    // pack levels are carried over.
    TimedEventState next;
    next.isUnlocked = true;
    next.eventValuePackLevels = eventValuePackLevels;
    const auto offerPack = [&](const TimedEvent* event, int step)
    {
        if (!event || event->valuePacks.empty())
            return;
        int& level = next.eventValuePackLevels[event->Name()];
        level = event->ClampPackLevel(level + step);
    };
    // The event that ends goes one level up after a purchase and one down without. The new event
    // is only clamped further below.
    offerPack(CurrentEvent(eventOrder), didPurchasePack ? 1 : -1);

    std::int64_t cycle = 0;
    for (const auto& event : eventOrder)
        cycle += event->TotalDurationInSeconds();
    // With events of 3 and 4 days, day 17 gives 2 full cycles and a start at day 14. The loop then
    // moves on to index 1, starting on day 17, with instance ID 1 + 2 * 2 = 5. The rotation must
    // not be empty.
    const auto cycles = std::int64_t(std::floor(double(nowTs - EventEpochGameTime.ToEpoch()) / double(cycle)));
    std::int64_t start = EventEpochGameTime.ToEpoch() + cycles * cycle;
    int index = 0;
    // An event's last moment belongs to the next one. The loop ends within the list, as less than
    // one cycle is left.
    while (start + eventOrder[index]->TotalDurationInSeconds() <= nowTs)
        start += eventOrder[index++]->TotalDurationInSeconds();

    const TimedEvent& event = *eventOrder[index];
    next.currentEventIndex = index;
    next.currentEventInstanceID = int(index + std::ssize(eventOrder) * cycles);
    next.currentEventStartTs = start;
    next.currentEventInactiveTs = start + event.ActiveDurationInSeconds();
    next.currentEventEndTs = start + event.TotalDurationInSeconds();
    next.currentPrizeTiersClaimed.resize(event.progression->stages.size());
    next.currentVIPPrizeTiersClaimed = next.currentPrizeTiersClaimed;
    offerPack(&event, 0);
    return next;
}
