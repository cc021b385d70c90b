#include "backend/services/identity/UserIDService.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/startup/ExecutionStep.h"

namespace
{
/// Begins the login. Nothing waits for it: the game can be played before it succeeds.
class UserIDStep : public ExecutionStep, public IStartupStep, public IForegroundStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UserIDService->StartInitializationAsync(AppInterface::Config->UseCrossDeviceIdentifiers());
    }
    void ResumeExecution(ExecutionStepQueue&, const StepMetadata&) override {}

    DESCRIBE(UserIDStep, (ExecutionStep), ())
};
REGISTER_TYPE(UserIDStep)
}
