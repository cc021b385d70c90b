/*
 * Reads the parameter file from the resources, passes its bytes to the data loader and records the
 * progress in a status.
 */
#include "params/ParameterAssetLoader.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "params/IParameterDataLoader.h"

void ResourcesParameterAssetLoader::LoadData(IMutableParameterManager& parameterManager,
                                             const IParameterDataLoader& parameterDataLoader)
{
    _status = ParameterAssetLoaderStatus::Loading;
    const std::string path = ResourceDirectoryPath + "/Parameter";
    auto bytes = Content::ReadFile(path + ".bin");
    // An absent file is reported by the status, not by an exception.
    if (!bytes)
    {
        Log::Error("Load data for IMutableParameterManager, cannot find parameter file {}", path);
        _status = ParameterAssetLoaderStatus::Failed;
        return;
    }
    // Loaded is set only once this returns; an exception goes on to the caller and leaves the
    // status at Loading.
    parameterDataLoader.LoadData(parameterManager, std::move(*bytes));
    _status = ParameterAssetLoaderStatus::Loaded;
}

std::unique_ptr<IParameterAssetLoader> ParameterAssetLoaderProvider::CreateParameterAssetLoader()
{
    return std::make_unique<ResourcesParameterAssetLoader>("GeneratedParameterData");
}
