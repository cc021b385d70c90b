/*
 * Opens a play session through one routine that startup and resume share, then reports it to the
 * analytics services. If no user is logged yet, one is logged first, so the session and its events
 * come after that. The UI manager, the session manager and the analytics services must already be
 * set in AppInterface.
 */
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "frame/time/SessionManager.h"
#include "reports/analytics/AnalyticsPlatformEventLogger.h"
#include "reports/analytics/CustomEvents.h"
#include "ui/menus/UIManager.h"

namespace
{
/// A session begins with each start and with each return.
class SessionStartStep : public ExecutionStep, public IStartupStep, public IForegroundStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { Start(); }
    void ResumeExecution(ExecutionStepQueue&, const StepMetadata&) override { Start(); }

    DESCRIBE(SessionStartStep, (ExecutionStep), ())

private:
    static void Start()
    {
        AppInterface::UIManager->UpdateLoadingScreen("Starting up...");
        // Skipped once a user is known, so a resume with a logged user doesn't report a new one
        // again.
        if (!AppInterface::SessionManager->HasLoggedUser())
        {
            AppInterface::SessionManager->LogUser();
            AppInterface::AnalyticsEventService->LogPlayerIdentifier();
            AppInterface::AnalyticsEventService->LogNewUser();
        }
        AppInterface::SessionManager->StartSession();
        AppInterface::AnalyticsEventService->LogSession();
        AppInterface::AnalyticsPlatformEventLogger->LogPlatformCustomEvent("sessions");
        AnalyticsEventService::CustomEvents::LogCurrencyBalances();
    }
};
REGISTER_TYPE(SessionStartStep)
}
