#pragma once

#include <string>

class IMutableParameterManager;

/// Turns the bytes of the parameter file into records.
class IParameterDataLoader
{
public:
    virtual ~IParameterDataLoader() = default;

    /// Throws when the file is damaged.
    virtual void LoadData(IMutableParameterManager& parameterManager, std::string bytes) const = 0;
};
