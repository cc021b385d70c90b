#pragma once

#include "engine/core/Ref.h"
#include "reports/crashes/ICrashReporter.h"

/// Starts the crash reporter that stands in the scene with the game's settings, and is the way to it.
class CrashReportLauncher
{
public:
    static void InitializeCrashReporting(const std::string& apiKey, const std::string& userId, bool isProduction,
                                         const std::string& gitCommitHash);
    static bool CrashReportingEnabled() { return bool(s_CrashReportClient); }
    /// Only while it is enabled.
    static ICrashReporter& Client() { return *s_CrashReportClient; }

    /// To all later reports. Nothing when one of the three is empty.
    static void AddCrashReportMetadata(const std::string& section, const std::string& key, const std::string& data);
    static void FormatCrashReport(CrashReport& report);

private:
    static inline Ref<ICrashReporter> s_CrashReportClient;
};
