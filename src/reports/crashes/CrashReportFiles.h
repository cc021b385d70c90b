#pragma once

#include "engine/core/Files.h"
#include "engine/scene/Component.h"
#include "reports/crashes/ICrashReporter.h"

class CrashReportWriter;
class Watchdog;

/// Stands in for a crash-reporting service: each report is a file in the player's data folder, and stays there.
class CrashReportFiles : public Component, public ICrashReporter
{
public:
    int reportsKept = 20;
    float secondsUntilNotResponding = 10;

    static Files::Path Folder() { return Files::OwnFolder("CrashReports"); }

    bool NeedsKey() const override { return false; }
    bool HasPendingReports() const override;
    void Start(const Configuration& configuration) override;
    SceneObject* LifecycleObject() const override { return &Object(); }

    std::string UserId() const override;
    void SetUserId(const std::string& id) override;
    void AddMetadata(const std::string& section, const std::string& key, const std::string& text) override;
    void ReplaceMetadata(const std::string& section, const CrashEntries& entries) override;
    void LeaveBreadcrumb(Breadcrumb breadcrumb) override;
    void SetBeforeReport(Amend hook) override;
    void Notify(ReportedError error, const Amend& amend) override;

    DESCRIBE(CrashReportFiles, (Component), (reportsKept, secondsUntilNotResponding))

private:
    void OnFrame() override;
    void OnApplicationPaused(bool paused) override;
    void OnDestroyed() override;

    void ReportLastCrash();

    std::shared_ptr<CrashReportWriter> _writer; // other threads may hold it a little longer than this lives
    Amend _beforeReport;
    std::size_t _maxBreadcrumbs = 0;
    std::shared_ptr<void> _listening;
    std::shared_ptr<Watchdog> _watchdog;
};
