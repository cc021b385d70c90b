#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"

class EnableUIStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { AppInterface::UIManager->EnableUI(); }

    DESCRIBE(EnableUIStep, (ExecutionStep), ())
};
REGISTER_TYPE(EnableUIStep)
