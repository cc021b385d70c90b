/*
 * Separates finding the parameter file from interpreting it: a loader gets the bytes and leaves
 * them to the IParameterDataLoader it is given. Callers get a loader from the provider, call
 * LoadData and then ask Status how it went.
 */
#pragma once

#include <memory>
#include <string>

class IMutableParameterManager;
class IParameterDataLoader;

enum class ParameterAssetLoaderStatus
{
    NotStarted,
    Loading,
    // ParametersStep counts as completed at this value alone, so Failed doesn't let it finish.
    Loaded,
    Failed
};

/// Finds the parameter file and has it read.
class IParameterAssetLoader
{
public:
    virtual ~IParameterAssetLoader() = default;

    virtual void LoadData(IMutableParameterManager& parameterManager,
                          const IParameterDataLoader& parameterDataLoader) = 0;
    virtual ParameterAssetLoaderStatus Status() const = 0;
};

/// Looks among the game's own resources.
class ResourcesParameterAssetLoader : public IParameterAssetLoader
{
public:
    explicit ResourcesParameterAssetLoader(std::string resourceDirectoryPath)
        : ResourceDirectoryPath(std::move(resourceDirectoryPath))
    {
    }

    void LoadData(IMutableParameterManager& parameterManager, const IParameterDataLoader& parameterDataLoader) override;
    ParameterAssetLoaderStatus Status() const override { return _status; }

    // LoadData adds the slash, so the path comes without one at its end.
    const std::string ResourceDirectoryPath;

private:
    ParameterAssetLoaderStatus _status = ParameterAssetLoaderStatus::NotStarted;
};

class ParameterAssetLoaderProvider
{
public:
    static std::unique_ptr<IParameterAssetLoader> CreateParameterAssetLoader();
};
