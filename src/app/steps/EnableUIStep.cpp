/*
 * Switches the UI on and has its unused resources cleared after each change of level.
 */
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
class EnableUIStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        AppInterface::UIManager->EnableUI();
        // Without a transition manager there is no level change to listen for. The handler belongs
        // to the UIManager, not to this step.
        if (AppInterface::SceneTransitionManager)
            AppInterface::SceneTransitionManager->ChangedLevel.Add(AppInterface::UIManager.Get(),
                                                                   &UIManager::ClearUnusedResourceCache);
    }

    DESCRIBE(EnableUIStep, (ExecutionStep), ())
};
REGISTER_TYPE(EnableUIStep)
}
