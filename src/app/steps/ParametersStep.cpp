#include "frame/AppInterface.h"
#include "frame/startup/ExecutionStep.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterAssetLoader.h"
#include "params/ParameterManager.h"

/// Reads the designers' tables. Without the file the start goes no further: nothing in the game would be right.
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
        _assetLoader->LoadData(*parameterManager, GeneratedParameterDataLoader());
        // LATER(params): in development builds, log what the validators find
    }

    DESCRIBE(ParametersStep, (ExecutionStep), ())

private:
    std::unique_ptr<IParameterAssetLoader> _assetLoader;
};
REGISTER_TYPE(ParametersStep)
