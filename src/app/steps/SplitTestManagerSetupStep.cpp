/*
 * Finds and initializes the split test manager at startup and publishes it in AppInterface, so
 * steps that use it must run after this one.
 */
#include "frame/AppInterface.h"
#include "frame/config/SplitTestManager.h"
#include "frame/startup/ExecutionStep.h"

namespace
{
class SplitTestManagerSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::SplitTestManager = AppInterface::FindAndInitializeManager<SplitTestManager>();
    }

    DESCRIBE(SplitTestManagerSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(SplitTestManagerSetupStep)
}
