#include "params/ParameterAssetLoader.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "params/GeneratedParameterDataLoader.h"

void ParameterAssetLoader::LoadData(ParameterManager& parameterManager)
{
    _status = ParameterAssetLoaderStatus::Loading;
    const std::string path = ResourceDirectoryPath + "/Parameter";
    auto bytes = Content::ReadFile(path + ".bin");
    if (!bytes)
    {
        Log::Error("Load data for IMutableParameterManager, cannot find parameter file {}", path);
        _status = ParameterAssetLoaderStatus::Failed;
        return;
    }
    GeneratedParameterDataLoader::LoadData(parameterManager, std::move(*bytes));
    _status = ParameterAssetLoaderStatus::Loaded;
}
