/*
 * Starts crash reporting with the best id known and then leaves a breadcrumb for each change of a
 * step or of the queue. Before a login the temporary id stands in; SessionChanged replaces it with
 * the real one and has the two ids linked by an analytics event. The configuration and the
 * identity service must be there before this step runs.
 */
#include "backend/services/identity/UserIDService.h"
#include "engine/core/EnumName.h"
#include "frame/AppInterface.h"
#include "frame/config/BuildTexts.h"
#include "frame/config/GameConfig.h"
#include "frame/config/ServiceKeys.h"
#include "frame/startup/ExecutionStepQueue.h"
#include "reports/analytics/CustomEvents.h"
#include "reports/crashes/CrashReportLauncher.h"

namespace
{
/// Starts the crash reports, and tells them who plays and which steps have run.
class CrashReporterStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue& queue, const StepMetadata&) override
    {
        UserIDService& identity = *AppInterface::UserIDService.Get();
        const std::optional<std::string> userId = identity.UserID(false);
        CrashReportLauncher::InitializeCrashReporting(ServiceKeys::Read().crashReportApiKey, userId.value_or(""),
                                                      AppInterface::Config->IsProduction(), GitUtil::GitHash());
        // Leaving here also means that no handler is added, so the notes below never ask for a
        // client when reporting is off.
        if (!CrashReportLauncher::CrashReportingEnabled())
            return;
        if (!userId)
        {
            identity.OnUserIDSessionChanged.Add(this, &CrashReporterStep::SessionChanged);
            CrashReportLauncher::Client().SetUserId(identity.TemporaryID());
        }
        queue.StepStateChanged.Add(this, NoteStep);
        queue.StepQueueStateChanged.Add(this, NoteQueue);
    }

    DESCRIBE(CrashReporterStep, (ExecutionStep), ())

private:
    static void NoteStep(const StepStateChangedEventArgs& notice)
    {
        const ExecutionStep& step = *notice.ExecutionStep;
        CrashEntries entries{{"step_name", step.StepName.empty() ? "none" : step.StepName},
                             {"step_type", TypeInfo::Of(step).shortName},
                             {"state", EnumName(notice.StepState)}};
        // The finish time counts only in this state. Multiplying before dividing keeps the
        // fraction: a quarter of a second gives 250, where whole ticks divided first would give 0.
        if (notice.StepState == StepStateChangedEventArgs::State::Finished)
            entries["duration_milliseconds"] =
                std::to_string((notice.FinishTime - notice.StartTime).ticks * 1000 / TimeSpan::ticksPerSecond);
        CrashReportLauncher::Client().LeaveBreadcrumb({"ExecutionStep", Breadcrumb::Kind::Process, entries});
    }

    static void NoteQueue(const StepQueueStateChangedEventArgs& notice)
    {
        CrashReportLauncher::Client().LeaveBreadcrumb(
            {"StepQueue", Breadcrumb::Kind::Process, {{"state", EnumName(notice.State)}}});
    }

    void SessionChanged()
    {
        UserIDService& identity = *AppInterface::UserIDService.Get();
        if (!identity.IsValidSession())
            return;
        // The first valid session is enough; a later change doesn't set the id again.
        identity.OnUserIDSessionChanged.RemoveAll(this);
        // Read before SetUserId overwrites it, since the client holds the id under which the
        // earlier reports were sent.
        const std::string temporaryId = CrashReportLauncher::Client().UserId();
        CrashReportLauncher::Client().SetUserId(identity.UserID(true).value_or(""));
        Run(Associate(temporaryId));
    }

    /// So that reports from before the login can be found by the player's id.
    static Routine Associate(std::string temporaryId)
    {
        // A login can come before the analytics service exists, so this looks again each frame.
        // The id is taken by value because the routine outlives the call that started it.
        while (!AppInterface::AnalyticsEventService)
            co_await NextFrame();
        if (AnalyticsEventService::IsHeard())
            AnalyticsEventService::CustomEvents::LogAssociatedNewUser(temporaryId);
    }
};
REGISTER_TYPE(CrashReporterStep)
}
