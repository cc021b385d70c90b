/*
 * Takes the loading screen away after the start and after each scene transition. Both ways lead
 * through Close, which sets a last text and closes the screen in the same call.
 */
#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"

namespace
{
class CloseLoadingScreenStep : public ExecutionStep, public IStartupStep, public ISceneTransitionStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { Close(); }
    void SceneTransitionExecution(ExecutionStepQueue&, const StepMetadata&) override { Close(); }

    DESCRIBE(CloseLoadingScreenStep, (ExecutionStep), ())

private:
    static void Close()
    {
        AppInterface::UIManager->UpdateLoadingScreen("Finishing things up...");
        AppInterface::UIManager->CloseLoadingScreen();
    }
};
REGISTER_TYPE(CloseLoadingScreenStep)
}
