#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/quality/QualitySettingsManager.h"
#include "frame/startup/LifeCycleManager.h"

class ManagersSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        // LATER(reports): AppInterface::ATTManager and SKAdNetworkManager, as they stand in the scene
        AppInterface::LifeCycleManager = &LifeCycleManager::Instance();
        AppInterface::QualitySettingsManager = QualitySettingsManager::Main;
    }

    DESCRIBE(ManagersSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(ManagersSetupStep)
