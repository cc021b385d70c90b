#pragma once

#include <string>

class ParameterManager;

enum class ParameterAssetLoaderStatus
{
    NotStarted,
    Loading,
    Loaded,
    Failed
};

/// Finds the parameter file among the game's own resources and has it read.
class ParameterAssetLoader
{
public:
    explicit ParameterAssetLoader(std::string resourceDirectoryPath = "GeneratedParameterData")
        : ResourceDirectoryPath(std::move(resourceDirectoryPath))
    {
    }

    void LoadData(ParameterManager& parameterManager);
    ParameterAssetLoaderStatus Status() const { return _status; }

    const std::string ResourceDirectoryPath;

private:
    ParameterAssetLoaderStatus _status = ParameterAssetLoaderStatus::NotStarted;
};
