/*
 * Asks the analytics platform for its status, remembers whether it can be used, and reports the
 * outcome to the game's own collector whether it was good or bad.
 */
#include "reports/analytics/AnalyticsPlatformConnection.h"

#include "reports/analytics/CustomEvents.h"
#include "reports/analytics/IAnalyticsPlatform.h"

AnalyticsPlatformConnection::AnalyticsPlatformConnection(IAnalyticsPlatform& platform) : _platform(&platform)
{
}

IAnalyticsPlatform& AnalyticsPlatformConnection::Platform() const
{
    return *_platform;
}

Routine AnalyticsPlatformConnection::CheckPlatformConnectionAsync()
{
    // Asks whether an answer exists, not whether it was good: after a refusal the optional holds
    // false, and the platform isn't checked again.
    if (_isUsable)
        co_return;
    const Task<std::string> check = _platform->CheckAndFixDependencies();
    const std::string status = co_await check;
    _isUsable = status == IAnalyticsPlatform::available;
    if (!PlatformConnected())
        Log::Error("Could not resolve all dependencies of the analytics platform: {}", status);
    AnalyticsEventService::CustomEvents::LogPlatformConnection(status, PlatformConnected());
}
