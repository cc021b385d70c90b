#pragma once

#include <string>

class ParameterManager;

/// Turns the bytes of the parameter file into records.
class GeneratedParameterDataLoader
{
public:
    /// Throws std::runtime_error when the file is damaged.
    static void LoadData(ParameterManager& parameterManager, std::string bytes);
};
