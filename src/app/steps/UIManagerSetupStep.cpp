#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"

class UIManagerSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UIManager = AppInterface::FindAndInitializeManager<UIManager>();
    }

    DESCRIBE(UIManagerSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(UIManagerSetupStep)
