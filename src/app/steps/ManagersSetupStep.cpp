/*
 * Publishes managers that need no game state in AppInterface, some found in the scene and others
 * taken from their own classes.
 */
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/consent/ATTManager.h"
#include "frame/quality/QualitySettingsManager.h"
#include "frame/startup/LifeCycleManager.h"
#include "reports/attribution/SKAdNetworkManager.h"

namespace
{
class ManagersSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::ATTManager = Scene::FindFirst<ATTManager>();
        // QSSetupStep hooks the push channel to this one's pausing and resuming, and goes without
        // if it is not set.
        AppInterface::LifeCycleManager = &LifeCycleManager::Instance();
        AppInterface::QualitySettingsManager = QualitySettingsManager::Main;
        AppInterface::SKAdNetworkManager = Scene::FindFirst<SKAdNetworkManager>();
    }

    DESCRIBE(ManagersSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(ManagersSetupStep)
}
