/*
 * Stamps an event with session, game and time, reduces it to plain parameters, and then hands it
 * to the connected platform or caches it. Cached events go out through LogCachedEvents, which
 * sends them in the order they were logged and needs PlatformConnection to be set.
 */
#include "reports/analytics/AnalyticsPlatformEventLogger.h"

#include "engine/core/Types.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "reports/analytics/Envelope.h"

REGISTER_TYPE(AnalyticsPlatformEventLogger)

void AnalyticsPlatformEventLogger::LogPlatformCustomEvent(const std::string& eventName)
{
    LogPlatformCustomEvent(eventName, Json::object());
}

void AnalyticsPlatformEventLogger::LogPlatformCustomEvent(const std::string& eventName, Json paramDict)
{
    // These four replace fields of the same name from the caller. The time is taken here, so a
    // cached event keeps the moment it was logged.
    paramDict["session_id"] = Envelope::SessionId();
    paramDict["start_time"] = Envelope::SessionStart();
    paramDict["game"] = AnalyticsEventService::Schema();
    paramDict["ts"] = DateTime::UtcNow().ToEpoch();

    AnalyticsPlatformCustomEvent event{eventName, ProcessParameterDict(paramDict)};
    if (PlatformConnection && PlatformConnection->PlatformConnected())
        Guarded("The analytics platform failed",
                [&] { PlatformConnection->Platform().LogEvent(event.eventName, event.parameters); });
    else
        cachedEvents.push_back(std::move(event));
}

void AnalyticsPlatformEventLogger::LogCachedEvents()
{
    // An event is erased only after LogEvent returns, so one whose call throws stays at the front.
    for (; !cachedEvents.empty(); cachedEvents.erase(cachedEvents.begin()))
        PlatformConnection->Platform().LogEvent(cachedEvents.front().eventName, cachedEvents.front().parameters);
}

IAnalyticsPlatform::Parameters AnalyticsPlatformEventLogger::ProcessParameterDict(const Json& paramDict)
{
    IAnalyticsPlatform::Parameters parameters;
    // A bool is neither text nor number for the JSON library, so a true or false is left out too.
    for (const auto& [name, value] : paramDict.items())
        if (value.is_string())
            parameters.push_back({name, value.get<std::string>()});
        else if (value.is_number_integer())
            parameters.push_back({name, value.get<std::int64_t>()});
        else if (value.is_number_float())
            parameters.push_back({name, value.get<double>()});
    return parameters;
}
