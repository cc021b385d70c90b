#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/Described.h"
#include "engine/scene/Routine.h"

#include <memory>
#include <string>
#include <vector>

/// One envelope that waits until the collector has it.
struct AnalyticsEvent
{
    std::string json; // the fields of its form
    DateTime lastAttemptedSendTimestamp = {};
    RoutineHandle SendTask = {};

    DESCRIBE(AnalyticsEvent, (), (json, lastAttemptedSendTimestamp))
};

class IAnalyticsEventServiceStorage
{
public:
    using Events = std::vector<std::shared_ptr<AnalyticsEvent>>;

    virtual ~IAnalyticsEventServiceStorage() = default;

    /// Those that may be sent, the oldest first.
    virtual const Events& GetUnacknowledgedEvents() const = 0;
    virtual void AddUnacknowledgedEvent(std::shared_ptr<AnalyticsEvent> event) = 0;
    virtual void RemoveUnacknowledgedEvent(const AnalyticsEvent& event) = 0;
};
