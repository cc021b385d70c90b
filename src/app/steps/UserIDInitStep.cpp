#include "backend/services/identity/UserIDServiceHandler.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"

/// Finds out who plays here, from what this device remembers.
class UserIDInitStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UserIDService = std::make_shared<UserIDService>(std::make_unique<UserIDServiceHandler>());
    }

    DESCRIBE(UserIDInitStep, (ExecutionStep), ())
};
REGISTER_TYPE(UserIDInitStep)
