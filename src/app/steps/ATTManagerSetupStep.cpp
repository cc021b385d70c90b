/*
 * Starts the tracking question as a step of the startup and, when the answer calls back, reports a
 * player who hasn't been logged yet together with that answer.
 */
#include "engine/core/EnumName.h"
#include "frame/consent/ATTManager.h"
#include "frame/startup/ExecutionStep.h"
#include "frame/time/SessionManager.h"
#include "reports/analytics/AnalyticsEventService.h"

namespace
{
/// Where the system asks its user about tracking, a new player is reported with the answer.
class ATTManagerSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::ATTManager->Initialize(Answered);
    }

    DESCRIBE(ATTManagerSetupStep, (ExecutionStep), ())

private:
    static void Answered(ATTStatus status)
    {
        SessionManager* sessions = AppInterface::SessionManager;
        AnalyticsEventService* analytics = AppInterface::AnalyticsEventService;
        // Without either service nothing is reported, and a user who is logged already isn't
        // reported again.
        if (!sessions || !analytics || sessions->HasLoggedUser())
            return;
        sessions->LogUser();
        analytics->LogPlayerIdentifier();
        analytics->LogNewUser();
        // The status is sent by its name, not its number.
        AnalyticsEventService::LogCustomEvent("att_authorization_status", {{"authorizationStatus", EnumName(status)}});
    }
};
REGISTER_TYPE(ATTManagerSetupStep)
}
