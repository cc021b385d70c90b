#pragma once

#include "params/IParameterDataLoader.h"

/// Reads what the build makes of content/Tables/Parameter.json.
class GeneratedParameterDataLoader : public IParameterDataLoader
{
public:
    void LoadData(IMutableParameterManager& parameterManager, std::string bytes) const override;
};
