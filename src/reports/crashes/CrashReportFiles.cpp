/*
 * Gathers what is known of the running game and writes it out as a report when something goes
 * wrong. Start creates the writer, which the other methods need, then reports a crash left by the
 * last run, and only then listens for new trouble. Log entries, the watchdog and Notify meet in
 * ReportNow, which adds the error to a copy of the known state. A fatal signal takes another way:
 * it leaves a pending file that the next Start turns into a report.
 */
#include "reports/crashes/CrashReportFiles.h"

#include "engine/core/Types.h"
#include "reports/crashes/CrashReportWriter.h"
#include "reports/crashes/FatalSignals.h"
#include "reports/crashes/Watchdog.h"

#include <cstring>
#include <sstream>

REGISTER_TYPE(CrashReportFiles)

namespace
{
Files::Path PendingCrashFile()
{
    return CrashReportFiles::Folder() / "pending";
}

/// Without the calls of the log itself.
std::vector<std::string> CallsOf(const std::string& stackTrace)
{
    std::vector<std::string> calls;
    std::istringstream lines(stackTrace);
    // Drops the first word of each line and keeps the rest. Log calls are skipped only until
    // another call has been kept, so those further out stay in the list.
    for (std::string at, call; lines >> at >> std::ws && std::getline(lines, call);)
        if (!calls.empty() || !(call.starts_with("Log::") || call.starts_with("void Log::")))
            calls.push_back(call);
    return calls;
}

/// By the device's own clock: a driven game's can't be read from other threads.
void ReportNow(CrashReportWriter& writer, ReportedError error, bool isHandled, const ICrashReporter::Amend& amend = {})
{
    CrashReport report = writer.Known();
    const auto seconds = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
    report.time = DateTime::FromEpoch(seconds).ToText();
    report.isHandled = isHandled;
    writer.Write(std::move(report), std::move(error), amend);
}
}

bool CrashReportFiles::HasPendingReports() const
{
    std::error_code ignored;
    // Start removes this file, so the question has to be asked before it.
    return std::filesystem::exists(PendingCrashFile(), ignored);
}

void CrashReportFiles::Start(const Configuration& configuration)
{
    _maxBreadcrumbs = configuration.maxBreadcrumbs;
    _writer = std::make_shared<CrashReportWriter>(Folder(), std::size_t(reportsKept), _beforeReport);
    _writer->Change(
        [&](CrashReport& known)
        {
            known.appVersion = FENWOBLE_VERSION;
            known.releaseStage = configuration.releaseStage;
            known.runtime = configuration.runtime;
            if (configuration.capturesSessions)
                known.sessionStart = DateTime::UtcNow().ToText();
        });
    // Needs the writer from above, and has to read and remove the old file before FatalSignals is
    // given the same path below.
    ReportLastCrash();

    _listening = Log::Listen(
        [writer = _writer, from = configuration.reportsLogFrom,
         seconds = configuration.secondsBetweenEqualReports](const LogEntry& entry)
        {
            const bool isThrown = entry.level == LogLevel::Exception;
            // The level is tested first, so IsNew isn't asked about entries that wouldn't be
            // reported anyway.
            if (entry.level >= from && writer->IsNew(entry.message, seconds))
                ReportNow(*writer, {isThrown ? "Exception" : "Error", entry.message, CallsOf(entry.stackTrace)},
                          !isThrown);
        });
    if (configuration.reportsUnhandledErrors)
        FatalSignals::WriteTo(PendingCrashFile());
    if (configuration.detectsNotResponding)
        _watchdog = std::make_shared<Watchdog>(
            secondsUntilNotResponding,
            [writer = _writer] {
                ReportNow(*writer, {"NotResponding", "The game does not respond.", {}}, false);
            });
}

void CrashReportFiles::ReportLastCrash()
{
    const auto words = FatalSignals::Read(PendingCrashFile());
    std::error_code ignored;
    std::filesystem::remove(PendingCrashFile(), ignored);
    if (!words)
        return;
    // Starts empty and not from Known(), which by now describes this run and not the one that
    // crashed.
    CrashReport report;
    Guarded("What was known at the last crash is lost",
            [&] { report = FromJson<CrashReport>(JsonReader::Parse(words->text)); });
    // The signal and the stack don't come from the parsed text, so the crash is reported even if
    // that text is damaged.
    _writer->Write(std::move(report), {"Crash", strsignal(words->signal), words->stack});
}

void CrashReportFiles::OnFrame()
{
    if (_watchdog)
        _watchdog->Feed();
}

void CrashReportFiles::OnApplicationPaused(bool paused)
{
    // No frames may come to feed the watchdog during a pause, which would look like a game that
    // hangs.
    if (_watchdog)
        _watchdog->SetResting(paused);
}

void CrashReportFiles::OnDestroyed()
{
    // Without a writer, Start hasn't run and no path was set.
    if (_writer)
        FatalSignals::WriteTo({});
    _listening = nullptr;
    _watchdog = nullptr;
}

std::string CrashReportFiles::UserId() const
{
    return _writer->Known().userId;
}

void CrashReportFiles::SetUserId(const std::string& id)
{
    _writer->Change([&](CrashReport& known) { known.userId = id; });
}

void CrashReportFiles::AddMetadata(const std::string& section, const std::string& key, const std::string& text)
{
    _writer->Change([&](CrashReport& known) { known.metadata[section][key] = text; });
}

void CrashReportFiles::ReplaceMetadata(const std::string& section, const CrashEntries& entries)
{
    // Keys of the section that are missing from the entries are lost, whereas AddMetadata keeps
    // the others.
    _writer->Change([&](CrashReport& known) { known.metadata[section] = entries; });
}

void CrashReportFiles::LeaveBreadcrumb(Breadcrumb breadcrumb)
{
    breadcrumb.time = DateTime::UtcNow().ToText();
    _writer->Change(
        [&](CrashReport& known)
        {
            known.breadcrumbs.push_back(std::move(breadcrumb));
            // Drops the oldest: with a limit of 3, the fourth pushes out the first. A limit of 0
            // keeps none.
            if (known.breadcrumbs.size() > _maxBreadcrumbs)
                known.breadcrumbs.erase(known.breadcrumbs.begin());
        });
}

void CrashReportFiles::SetBeforeReport(Amend hook)
{
    _beforeReport = std::move(hook);
}

void CrashReportFiles::Notify(ReportedError error, const Amend& amend)
{
    // Doesn't ask IsNew, so equal errors aren't held back here as they are for the log.
    ReportNow(*_writer, std::move(error), true, amend);
}
