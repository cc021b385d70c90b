#pragma once

#include "engine/core/JsonReader.h"
#include "engine/scene/Component.h"
#include "reports/analytics/AnalyticsPlatformConnection.h"
#include "reports/analytics/IAnalyticsPlatform.h"

struct AnalyticsPlatformCustomEvent
{
    std::string eventName;
    IAnalyticsPlatform::Parameters parameters;
};

/// Stamps events with their session and hands them to the analytics platform; keeps them until that is ready.
class AnalyticsPlatformEventLogger : public Component
{
public:
    std::optional<AnalyticsPlatformConnection> PlatformConnection;

    void InitializeConnection(IAnalyticsPlatform& platform) { PlatformConnection.emplace(platform); }

    void LogPlatformCustomEvent(const std::string& eventName);
    void LogPlatformCustomEvent(const std::string& eventName, Json paramDict);
    void LogCachedEvents();

    /// The platform knows texts and numbers. All else is left out.
    static IAnalyticsPlatform::Parameters ProcessParameterDict(const Json& paramDict);

    DESCRIBE(AnalyticsPlatformEventLogger, (Component), ())

private:
    std::vector<AnalyticsPlatformCustomEvent> cachedEvents;
};
