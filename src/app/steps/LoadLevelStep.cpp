#include "frame/AppInterface.h"
#include "frame/levels/SceneTransitionArgs.h"
#include "frame/startup/ExecutionStep.h"
#include "ui/menus/UIManager.h"
#include "world/travel/SceneTransitionManager.h"

namespace
{
/// Opens the level where the game was left, or the one to which the player travels.
class LoadLevelStep : public ExecutionStep, public IStartupStep, public ISceneTransitionStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override { return isLoaded; }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override { Load(nullptr); }

    bool SceneTransitionIsAsyncExecution() const override { return true; }
    bool SceneTransitionIsAsyncExecutionCompleted() const override { return isLoaded; }
    void SceneTransitionExecution(ExecutionStepQueue&, const StepMetadata& metadata) override
    {
        const auto* args = std::any_cast<SceneTransitionArgs>(&metadata.at(SceneTransitionArgs::metadataKey));
        if (args && args->level)
            return Load(args);
        Log::Error("No arguments found when transitioning between scenes.");
        isLoaded = true; // the screen must not stay covered
    }

    DESCRIBE(LoadLevelStep, (ExecutionStep), ())

private:
    void Load(const SceneTransitionArgs* args)
    {
        isLoaded = false;
        ++run;
        Run(args ? LoadLevel(args->level, args->shouldTransition, run) : LoadLevel(nullptr, false, run));
    }

    Routine LoadLevel(Ref<SceneManifestEntry> level, bool transition, int ofRun)
    {
        // A change that was replaced by another says nothing about that one. Failed or not, the others go on.
        struct Completion
        {
            LoadLevelStep& step;
            int run;
            ~Completion() { step.isLoaded |= run == step.run; }
        } completion{*this, ofRun};

        AppInterface::UIManager->UpdateLoadingScreen("Loading level...");
        if (level)
            co_await AppInterface::SceneTransitionManager->LoadGameLevel(level, transition);
        else
            co_await AppInterface::SceneTransitionManager->LoadDefaultLevel();
    }

    bool isLoaded = false;
    int run = 0;
};
REGISTER_TYPE(LoadLevelStep)
}
