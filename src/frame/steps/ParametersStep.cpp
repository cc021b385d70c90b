#include "params/ParametersStep.h"

#include "frame/AppInterface.h"
#include "params/ParameterManager.h"

REGISTER_TYPE(ParametersStep)

void ParametersStep::StartupExecution(ExecutionStepQueue&, const StepMetadata&)
{
    const auto parameterManager = std::make_shared<ParameterManager>();
    AppInterface::ParameterManager = parameterManager;
    _assetLoader.LoadData(*parameterManager);
    // LATER(params): in development builds, log what the validators find
}
