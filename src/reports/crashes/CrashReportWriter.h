#pragma once

#include "engine/core/Files.h"
#include "reports/crashes/ICrashReporter.h"

#include <map>
#include <mutex>

/// What is known of the game, and the folder in which it is written down with each error. Any thread.
class CrashReportWriter
{
public:
    using Amend = ICrashReporter::Amend;

    CrashReportWriter(Files::Path folder, std::size_t reportsKept, Amend beforeReport);

    CrashReport Known() const;
    void Change(const Amend& change);

    /// False when it was asked with this message less than `seconds` ago.
    bool IsNew(const std::string& message, int seconds);
    /// Never fails and never logs: either would be the next report.
    void Write(CrashReport report, ReportedError error, const Amend& amend = {});

private:
    std::vector<Files::Path> Reports() const;

    const Files::Path _folder;
    const std::size_t _reportsKept;
    const Amend _beforeReport;

    mutable std::mutex _lock;
    CrashReport _known;
    std::map<std::string, std::chrono::steady_clock::time_point> _reported;
};
