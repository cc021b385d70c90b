/*
 * Creates the event logger, hands it the platform found in the scene, and connects in a routine
 * that runs beside the start. Once connected, collection is switched on, the user id is set now or
 * at the login, and the cached events are logged.
 */
#include "backend/services/identity/UserIDService.h"
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "reports/analytics/AnalyticsPlatformEventLogger.h"

namespace
{
/// Connects the analytics platform. Nothing waits for that: events are kept meanwhile.
class AnalyticsPlatformSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        auto& logger =
            SceneObject::Create("AnalyticsPlatformEventLogger", &Object()).Add<AnalyticsPlatformEventLogger>();
        // Published before the connection exists, so that events can be given to the logger from
        // here on.
        AppInterface::AnalyticsPlatformEventLogger = &logger;
        _platform = Scene::FindFirst<IAnalyticsPlatform>();
        logger.InitializeConnection(*_platform);
        Run(Connect(&logger));
    }

    DESCRIBE(AnalyticsPlatformSetupStep, (ExecutionStep), ())

private:
    Routine Connect(Ref<AnalyticsPlatformEventLogger> logger)
    {
        co_await logger->PlatformConnection->CheckPlatformConnectionAsync();
        if (!logger->PlatformConnection->PlatformConnected())
            co_return Log::Error("The analytics platform failed to initialize.");
        _platform->EnableCollection();
        // Without an id yet, SessionChanged supplies it later; the cached events don't wait for
        // that.
        if (const auto id = AppInterface::UserIDService->UserID(false))
            _platform->SetUserId(*id);
        else
            AppInterface::UserIDService->OnUserIDSessionChanged.Add(this, &AnalyticsPlatformSetupStep::SessionChanged);
        logger->LogCachedEvents();
    }

    void SessionChanged()
    {
        if (!AppInterface::UserIDService->IsValidSession())
            return;
        // Reached only with a valid session, so invalid ones keep the step listening and the id is
        // set here once.
        AppInterface::UserIDService->OnUserIDSessionChanged.RemoveAll(this);
        _platform->SetUserId(AppInterface::UserIDService->UserID(false).value_or(""));
    }

    Ref<IAnalyticsPlatform> _platform;
};
REGISTER_TYPE(AnalyticsPlatformSetupStep)
}
