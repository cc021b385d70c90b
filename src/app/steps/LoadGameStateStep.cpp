/*
 * Announces on the loading screen that the save is being loaded, then has the persistence manager
 * do it; that manager must be set before this step runs.
 */
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"

namespace
{
class LoadGameStateStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UIManager->UpdateLoadingScreen("Loading save data...");
        AppInterface::PersistenceManager->LoadOrCreateDataIfNecessary();
    }

    DESCRIBE(LoadGameStateStep, (ExecutionStep), ())
};
REGISTER_TYPE(LoadGameStateStep)
}
