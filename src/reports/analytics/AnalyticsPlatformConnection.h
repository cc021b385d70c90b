#pragma once

#include "engine/scene/Routine.h"

#include <optional>

class IAnalyticsPlatform;

/// Finds out once whether the analytics platform can be used.
class AnalyticsPlatformConnection
{
public:
    explicit AnalyticsPlatformConnection(IAnalyticsPlatform& platform);

    /// False until the check has finished.
    bool PlatformConnected() const { return _isUsable.value_or(false); }
    Routine CheckPlatformConnectionAsync();
    IAnalyticsPlatform& Platform() const;

private:
    Ref<IAnalyticsPlatform> _platform;
    std::optional<bool> _isUsable;
};
