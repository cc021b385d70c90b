#pragma once

#include "engine/core/JsonReader.h"

#include <string>

/// Reports what players do. Reports stay on this device: they are lines in the log. What is reported most often stands
/// in AnalyticsEventService::CustomEvents.
class AnalyticsEventService
{
public:
    class CustomEvents;

    /// A report keeps the order of its fields. It never fails the caller.
    static void LogCustomEvent(const std::string& type, const Json& fields);
};
