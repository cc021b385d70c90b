/*
 * Creates the performance logger at startup, publishes it in AppInterface and lets it monitor the
 * step queue; a resume reuses that same logger.
 */
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "reports/analytics/PerformanceLogger.h"

namespace
{
/// Times the steps that follow it.
class StartupPerformanceLoggerStep : public ExecutionStep, public IStartupStep, public IForegroundStep
{
public:
    void StartupExecution(ExecutionStepQueue& queue, const StepMetadata&) override
    {
        AppInterface::PerformanceLogger = &SceneObject::Create("PerformanceLogger", &Object()).Add<PerformanceLogger>();
        AppInterface::PerformanceLogger->SetupStartupMonitoring(queue, false);
    }
    void ResumeExecution(ExecutionStepQueue& queue, const StepMetadata&) override
    {
        // Relies on StartupExecution having run before, since nothing is created here. The flag
        // tells a resume (true) from a startup (false).
        AppInterface::PerformanceLogger->SetupStartupMonitoring(queue, true);
    }

    DESCRIBE(StartupPerformanceLoggerStep, (ExecutionStep), ())
};
REGISTER_TYPE(StartupPerformanceLoggerStep)
}
