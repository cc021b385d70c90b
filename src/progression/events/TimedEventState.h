#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Ref.h"

#include <map>
#include <string>
#include <vector>

class TimedEvent;

/// The model "TimedEvent".
struct TimedEventState
{
    /// The rotation has gone round since the first day of 2021.
    static constexpr DateTime EventEpochGameTime = DateTime::FromEpoch(1609459200);

    bool isUnlocked = false;
    int currentEventIndex = 0;
    int currentEventInstanceID = 0; // counts the events since the epoch
    std::int64_t currentEventStartTs = 0, currentEventInactiveTs = 0, currentEventEndTs = 0;
    int currentEventPoints = 0;
    bool hasPurchasedVIP = false;
    std::vector<bool> currentPrizeTiersClaimed, currentVIPPrizeTiersClaimed;
    bool hasClaimedStandingReward = false;
    std::map<std::string, int> eventValuePackLevels; // by the event's name
    bool didPurchasePack = false;

    /// None while locked, and when the rotation has become shorter.
    TimedEvent* CurrentEvent(const std::vector<Ref<TimedEvent>>& eventOrder) const;
    /// Which of its packs an event offers.
    int PackLevel(const TimedEvent& event) const;
    /// What "StartTimedEventAction" will make of this state. Change both or none.
    TimedEventState RolledOver(std::int64_t nowTs, const std::vector<Ref<TimedEvent>>& eventOrder) const;

    DESCRIBE(TimedEventState, (),
             (isUnlocked, currentEventIndex, currentEventInstanceID, currentEventStartTs, currentEventInactiveTs,
              currentEventEndTs, currentEventPoints, hasPurchasedVIP, currentPrizeTiersClaimed,
              currentVIPPrizeTiersClaimed, hasClaimedStandingReward, eventValuePackLevels, didPurchasePack))
};
