/*
 * Shows the first loading screen at startup or the level one at a scene change, then reports
 * completion through one flag that both kinds of run share. The flag turns true after a frame has
 * ended, so the next work starts behind a visible cover. A change with a film skips the cover and
 * is complete at once.
 */
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneTransitionArgs.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// Covers the screen. The work behind it begins when the player can see that it has begun.
class LoadingScreenStep : public ExecutionStep, public IStartupStep, public ISceneTransitionStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return isLoadingScreenShown; }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { ShowLoadingScreen(true); }

    bool SceneTransitionIsAsyncExecution() const override { return true; }
    bool SceneTransitionIsAsyncExecutionCompleted() const override { return isLoadingScreenShown; }
    void SceneTransitionExecution(ExecutionStepQueue&, const StepMetadata& metadata) override
    {
        // The pointer form of any_cast gives null for another type, which then takes the ordinary
        // loading screen.
        const auto* args = std::any_cast<SceneTransitionArgs>(&metadata.at(SceneTransitionArgs::metadataKey));
        if (args && AppInterface::SceneTransitionManager->HasFilm(args->level, args->shouldTransition))
            isLoadingScreenShown = true; // the change shows it when the film is over
        else
            ShowLoadingScreen(false);
    }

    void ShowLoadingScreen(bool initial)
    {
        // The flag is still true from the run before, and would let the work begin uncovered.
        isLoadingScreenShown = false;
        if (initial)
            AppInterface::UIManager->ShowInitialLoadingScreen();
        else
            AppInterface::UIManager->ShowLevelLoadingScreen();
        AppInterface::UIManager->UpdateLoadingScreen("Loading...");
        Run(WaitForPicture());
    }

    DESCRIBE(LoadingScreenStep, (ExecutionStep), ())

private:
    Routine WaitForPicture()
    {
        co_await EndOfFrame();
        isLoadingScreenShown = true;
    }

    bool isLoadingScreenShown = false;
};
REGISTER_TYPE(LoadingScreenStep)
}
