#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/ExecutionStep.h"

class PersistenceManagerSetupStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::PersistenceManager = AppInterface::FindAndInitializeManager<PersistenceManager>();
        AppInterface::PersistenceManager->LoadOrCreateDataIfNecessary();
    }

    DESCRIBE(PersistenceManagerSetupStep, (ExecutionStep), ())
};
REGISTER_TYPE(PersistenceManagerSetupStep)
