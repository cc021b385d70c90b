/*
 * Creates the parameter manager, fills it from the asset loader and, outside production, logs what
 * the validators find wrong in the tables. Completion is read from the loader's status, so a
 * failed load leaves the step unfinished and the start waiting, while the player is told to
 * install the game again.
 */
#include "app/steps/VitalStep.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/startup/ExecutionStep.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterAssetLoader.h"
#include "params/ParameterManager.h"
#include "params/validation/ParameterManagerValidator.h"

namespace
{
/// Reads the designers' tables. Without them the start goes no further: nothing in the game would be right.
class ParametersStep : public ExecutionStep, public IStartupStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override
    {
        return _assetLoader && _assetLoader->Status() == ParameterAssetLoaderStatus::Loaded;
    }
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        const auto parameterManager = std::make_shared<ParameterManager>();
        AppInterface::ParameterManager = parameterManager;
        _assetLoader = ParameterAssetLoaderProvider::CreateParameterAssetLoader();
        const auto load = [&]
        {
            _assetLoader->LoadData(*parameterManager, GeneratedParameterDataLoader());
            // Loading has to be over when LoadData returns. A status other than Loaded is turned
            // into an exception, so that a silent failure reaches the player the same way as a
            // thrown one.
            if (!StartupIsAsyncExecutionCompleted())
                throw std::runtime_error("The tables are missing");
        };
        VitalStep::DoOrTell(load, "Some of the game's own files are missing or damaged. Please install it again.");
        // Checking is a help for designers: an exception in it is caught here and does not stop
        // the start.
        if (!AppInterface::Config->IsProduction() && StartupIsAsyncExecutionCompleted())
            Guarded("The tables could not be checked", [&] { LogMistakes(*parameterManager); });
    }

    DESCRIBE(ParametersStep, (ExecutionStep), ())

private:
    static void LogMistakes(const IParameterManager& tables)
    {
        const ParameterManagerValidator validator(
            ParameterManagerValidator::SearchProjectAndConstructAllParameterValidators());
        ValidationErrors errors;
        validator.IsValidParameterManager(tables, errors);
        for (const auto& [type, messages] : errors)
            for (const std::string& message : messages)
                Log::Mistake("{}", message);
    }

    std::unique_ptr<IParameterAssetLoader> _assetLoader;
};
REGISTER_TYPE(ParametersStep)
}
