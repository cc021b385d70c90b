#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "store/analytics/PerformanceLogger.h"
#include "ui/menus/UIManager.h"

class UIManagerSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UIManager = AppInterface::FindAndInitializeManager<UIManager>();
        if (AppInterface::PerformanceLogger)
            AppInterface::PerformanceLogger->SetMenuManager(AppInterface::UIManager->NormalStack());
    }

    DESCRIBE(UIManagerSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(UIManagerSetupStep)
