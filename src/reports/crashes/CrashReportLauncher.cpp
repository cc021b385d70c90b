/*
 * Finds the crash reporter in the scene, starts it with the game's settings and keeps it in
 * s_CrashReportClient, through which other code reaches it. What the last run left is fetched
 * before the start, and the report hook is set before it too. The client is published only after
 * Start, then told the user, the device and the commit. Network diagnostics and the
 * AbruptTerminationObserver are tied to its lifecycle object last.
 */
#include "reports/crashes/CrashReportLauncher.h"

#include "engine/platform/SystemInfo.h"
#include "engine/scene/SceneSearch.h"
#include "frame/diagnostics/NetworkDiagnosticManager.h"
#include "reports/crashes/AbruptTerminationObserver.h"

namespace
{
// The handlers use Client(), so they may be added only once s_CrashReportClient is set. Each step
// is left as a further breadcrumb, while a new connection takes the place of the section
// "Connection".
void FollowNetworkDiagnostic(SceneObject& lifetime)
{
    NetworkDiagnosticManager::StepTaken.Add(&lifetime,
                                            [](const CrashEntries& step) {
                                                CrashReportLauncher::Client().LeaveBreadcrumb(
                                                    {"NetworkDiagnosticManager", Breadcrumb::Kind::Request, step});
                                            });
    NetworkDiagnosticManager::ConnectionDescribed.Add(
        &lifetime, [](const CrashEntries& connection)
        { CrashReportLauncher::Client().ReplaceMetadata("Connection", connection); });
}
}

void CrashReportLauncher::InitializeCrashReporting(const std::string& apiKey, const std::string& userId,
                                                   bool isProduction, const std::string& gitCommitHash)
{
    ICrashReporter* client = Scene::FindFirst<ICrashReporter>();
    if (!client)
        return Log::Error("Unable to find a crash reporter in hierarchy");
    // A reporter that needs no key starts with an empty one. Returning here leaves the client
    // unpublished, so callers that ask CrashReportingEnabled keep away from it.
    if (client->NeedsKey() && apiKey.empty())
        return Log::Error("crashReportApiKey is not set in keys.json. Crashes are not reported.");

    const auto previousSessionData = AbruptTerminationObserver::PreviousTerminationSessionData(*client);
    client->SetBeforeReport(FormatCrashReport); // the start may bring a report of the last run
    client->Start({.apiKey = apiKey,
                   .releaseStage = isProduction ? "production" : "development",
                   .runtime = "C++20, " __VERSION__,
                   .reportsUnhandledErrors = true,
                   .detectsNotResponding = true,
                   .capturesSessions = true,
                   .reportsLogFrom = LogLevel::Error,
                   .secondsBetweenEqualReports = 30,
                   .maxBreadcrumbs = 25});
    // Must come before the metadata below, which AddCrashReportMetadata refuses as long as no
    // client is set.
    s_CrashReportClient = client;
    client->SetUserId(userId);
    AddCrashReportMetadata("user", "deviceName", SystemInfo::Current().deviceName);
    AddCrashReportMetadata("git", "commit", gitCommitHash);

    // Without this object reporting still stays enabled; only the network breadcrumbs and the
    // termination observer are left out.
    SceneObject* lifecycle = client->LifecycleObject();
    if (!lifecycle)
        return Log::Error("The crash reporter's lifecycle object was not found.");
    FollowNetworkDiagnostic(*lifecycle);
    lifecycle->Add<AbruptTerminationObserver>().Initialize(previousSessionData);
}

void CrashReportLauncher::AddCrashReportMetadata(const std::string& section, const std::string& key,
                                                 const std::string& data)
{
    if (!CrashReportingEnabled())
        Log::Error("InitializeCrashReporting must be called before metadata is added.");
    else if (!section.empty() && !key.empty() && !data.empty())
        Client().AddMetadata(section, key, data);
}

// Only the first error counts. With the stack {"Item::Drop()", "main"} and the message "No item",
// the context becomes "Item::Drop()" and error/errorMessage "No item". An empty stack or message
// leaves its part of the report as it was.
void CrashReportLauncher::FormatCrashReport(CrashReport& report)
{
    if (report.errors.empty())
        return;
    const ReportedError& first = report.errors.front();
    if (!first.stack.empty())
        report.context = first.stack.front();
    if (!first.message.empty())
        report.metadata["error"]["errorMessage"] = first.message;
}
