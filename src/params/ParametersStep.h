#pragma once

#include "frame/startup/ExecutionStep.h"
#include "params/ParameterAssetLoader.h"

/// Reads the designers' tables. Without the file the start goes no further: nothing in the game would be right.
class ParametersStep : public ExecutionStep, public IStartupStep
{
public:
    bool StartupIsAsyncExecution() const override { return true; }
    bool StartupIsAsyncExecutionCompleted() const override
    {
        return _assetLoader.Status() == ParameterAssetLoaderStatus::Loaded;
    }
    void StartupExecution(ExecutionStepQueue& queue, const StepMetadata& metadata) override;

    DESCRIBE(ParametersStep, (ExecutionStep), ())

private:
    ParameterAssetLoader _assetLoader;
};
