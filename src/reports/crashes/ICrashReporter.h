#pragma once

#include "engine/core/Log.h"
#include "reports/crashes/CrashReport.h"

#include <functional>

class SceneObject;

/// Whoever collects the reports of errors and crashes. Called on the main thread; it hears errors on all.
class ICrashReporter
{
public:
    using Amend = std::function<void(CrashReport&)>;

    struct Configuration
    {
        std::string apiKey;
        std::string releaseStage;
        std::string runtime;
        bool reportsUnhandledErrors = false;
        bool detectsNotResponding = false;
        bool capturesSessions = false;
        LogLevel reportsLogFrom = LogLevel::Exception;
        int secondsBetweenEqualReports = 0;
        std::size_t maxBreadcrumbs = 0;
    };

    virtual ~ICrashReporter() = default;

    /// True for one whose reports leave the device.
    virtual bool NeedsKey() const = 0;
    /// It has caught the crash of the last run. Asked before Start.
    virtual bool HasPendingReports() const = 0;
    virtual void Start(const Configuration& configuration) = 0;
    /// Lives as long as the reporting does.
    virtual SceneObject* LifecycleObject() const = 0;

    virtual std::string UserId() const = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void AddMetadata(const std::string& section, const std::string& key, const std::string& text) = 0;
    virtual void ReplaceMetadata(const std::string& section, const CrashEntries& entries) = 0;
    virtual void LeaveBreadcrumb(Breadcrumb breadcrumb) = 0;

    /// Runs before every report, on the thread that makes it. Set before Start.
    virtual void SetBeforeReport(Amend hook) = 0;
    /// Reports an error that the game has survived.
    virtual void Notify(ReportedError error, const Amend& amend = {}) = 0;
};
