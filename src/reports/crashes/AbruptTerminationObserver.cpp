/*
 * Finds out from a marker file whether the last run ended without being paused, quit or destroyed.
 * PreviousTerminationSessionData has to be called before Initialize, which writes this session's
 * marker to the same path. Its result is then handed to Initialize, which reports it. After that,
 * pausing removes the marker and resuming writes a new one.
 */
#include "reports/crashes/AbruptTerminationObserver.h"

#include "engine/core/Files.h"
#include "engine/core/Types.h"
#include "engine/platform/SystemInfo.h"
#include "reports/crashes/CrashReportLauncher.h"

#include <fmt/chrono.h>

REGISTER_TYPE(AbruptTerminationSessionData)
REGISTER_TYPE(AbruptTerminationObserver)

namespace
{
Files::Path MarkerFile()
{
    return Files::OwnFolder("com.tindlevark.reporting/abrupttermination") / "sessiondata.json";
}

/// A torn one counts as none.
std::optional<AbruptTerminationSessionData> ReadMarker()
{
    try
    {
        if (const auto text = Files::Read(MarkerFile()))
            return FromJson<AbruptTerminationSessionData>(JsonReader::Parse(*text));
    }
    catch (const JsonError& damage)
    {
        Log::Info("The last session's marker can't be read: {}", damage.what());
    }
    return {};
}
}

std::optional<AbruptTerminationSessionData>
AbruptTerminationObserver::PreviousTerminationSessionData(const ICrashReporter& reporter)
{
    // A crash already explains the end. The old marker stays on the disk here until WriteMarker
    // replaces it.
    if (reporter.HasPendingReports())
        return {};
    const auto marker = ReadMarker();
    // Removed once read, whatever it says, so that one termination isn't reported again at a later
    // start.
    DeleteAbruptTerminationData();
    const bool isOfThisGame =
        marker && marker->AppVersion == FENWOBLE_VERSION && marker->OSVersion == SystemInfo::Current().operatingSystem;
    // Another game or system version suggests that an update ended the run, so such a marker is
    // dropped.
    return isOfThisGame ? marker : std::nullopt;
}

void AbruptTerminationObserver::Initialize(const std::optional<AbruptTerminationSessionData>& previousSessionData)
{
    WriteMarker();
    if (previousSessionData)
        CrashReportLauncher::Client().Notify(
            {"AbruptTerminationException", "Abrupt Termination occurred in the previous session.", {}},
            [&](CrashReport& report)
            { report.metadata["Abrupt Termination"]["Session start"] = previousSessionData->SessionStartTime; });
}

void AbruptTerminationObserver::WriteMarker()
{
    const std::tm now = fmt::localtime(std::time_t(DateTime::UtcNow().ToEpoch()));
    const AbruptTerminationSessionData marker{fmt::format("{:%Y-%m-%dT%H:%M:%S}", now), FENWOBLE_VERSION,
                                              SystemInfo::Current().operatingSystem};
    try
    {
        // Invalid UTF-8 is replaced, since dump would otherwise throw a JSON error that the catch
        // below doesn't take.
        Files::Write(MarkerFile(), ToJson(marker).dump(-1, ' ', false, Json::error_handler_t::replace));
    }
    catch (const std::system_error& failure) // the save tells the player of a full disk
    {
        Log::Info("The session's marker can't be written: {}", failure.what());
    }
}

void AbruptTerminationObserver::DeleteAbruptTerminationData()
{
    std::error_code ignored;
    // The error code keeps this from throwing, for example when the game quits while paused and
    // the marker is already gone.
    std::filesystem::remove(MarkerFile(), ignored);
}
