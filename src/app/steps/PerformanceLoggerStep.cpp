/*
 * Starts performance monitoring at startup and at each return to the foreground, and has the
 * logger report when the app goes to the background. Startup and return share one method, so both
 * open a period in the same way.
 */
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "reports/analytics/PerformanceLogger.h"

namespace
{
/// A period of play is measured from each start or return until the player leaves.
class PerformanceLoggerStep : public ExecutionStep, public IStartupStep, public IForegroundStep, public IBackgroundStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { Begin(); }
    void ResumeExecution(ExecutionStepQueue&, const StepMetadata&) override { Begin(); }
    void BackgroundExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        // Without a logger there is no period to close.
        if (AppInterface::PerformanceLogger)
            AppInterface::PerformanceLogger->LogPerformanceOnBackground();
    }

    DESCRIBE(PerformanceLoggerStep, (ExecutionStep), ())

private:
    static void Begin() { AppInterface::PerformanceLogger->SetupNewSessionMonitoring(); }
};
REGISTER_TYPE(PerformanceLoggerStep)
}
