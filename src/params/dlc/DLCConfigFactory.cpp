#include "params/dlc/DLCConfigFactory.h"

#include "engine/content/Content.h"
#include "engine/core/EnumName.h"
#include "engine/core/JsonValues.h"
#include "engine/core/Log.h"
#include "params/dlc/DLCConfigs.h"

namespace
{
constexpr DLCPlatform currentPlatform = DLCPlatform::Android; // the content that this build shares with phones

template<class Config, class Info>
std::shared_ptr<IDLCConfig> Create(const std::string& jsonString, const char* service)
{
    if (jsonString.empty())
    {
        Log::Error("JSON content for {} Configuration is null or empty", service);
        return nullptr;
    }
    const auto info = FromJson<Info>(Json::parse(jsonString));
    if (info.Platform != currentPlatform)
    {
        Log::Error("Configuration for target platform [{}] does not match current platform [{}]",
                   EnumName(info.Platform), EnumName(currentPlatform));
        return nullptr;
    }
    return std::make_shared<Config>(info);
}
}

std::shared_ptr<IDLCConfig> DLCConfigFactory::LoadEmbeddedConfiguration(ContentHostServices configurationType)
{
    const char* service = configurationType == ContentHostServices::GoogleCloudStorage ? "GCloud" : "ZCCD";
    return LoadEmbeddedConfiguration(fmt::format("DLC/DLC_{}_{}_Default", service, EnumName(currentPlatform)),
                                     configurationType);
}

std::shared_ptr<IDLCConfig> DLCConfigFactory::LoadEmbeddedConfiguration(const std::string& resourcePath,
                                                                        ContentHostServices configurationType)
{
    std::shared_ptr<IDLCConfig> config;
    if (const auto text = Content::ReadFile(resourcePath + ".json"))
        config = configurationType == ContentHostServices::GoogleCloudStorage
                     ? CreateGoogleCloudStorageConfiguration(*text)
                     : CreateZimbrelCloudContentDeliveryConfiguration(*text);
    if (config)
        Log::Info("Using Embedded DLC Configuration for service [{}] from [{}]", EnumName(configurationType),
                  resourcePath);
    else
        Log::Warning("Could not find embedded configuration for service [{}] with path: [{}]",
                     EnumName(configurationType), resourcePath);
    return config;
}

std::shared_ptr<IDLCConfig>
DLCConfigFactory::CreateZimbrelCloudContentDeliveryConfiguration(const std::string& jsonString)
{
    return Create<ZimbrelCCDDLCConfig, ZimbrelCCDDLCConfigInfo>(jsonString, "Zimbrel Cloud Content Delivery");
}

std::shared_ptr<IDLCConfig> DLCConfigFactory::CreateGoogleCloudStorageConfiguration(const std::string& jsonString)
{
    return Create<GoogleCloudStorageDLCConfig, GoogleCloudStorageDLCConfigInfo>(jsonString, "Google Cloud Storage");
}
