/*
 * Builds DLC configurations from embedded JSON files, from JSON text or from a type with a
 * parameter. Loading by service derives the resource path from the default file name, reads the
 * text and passes it to the creator for that service. Both creators go through Create, which
 * answers empty text or another platform with a logged error and null. A wrong type or parameter
 * in CreateConfiguration throws instead.
 */
#include "params/dlc/DLCConfigFactory.h"

#include "engine/content/Content.h"
#include "engine/core/EnumName.h"
#include "engine/core/Files.h"
#include "engine/core/JsonValues.h"
#include "engine/core/Log.h"
#include "params/dlc/DLCConfigs.h"
#include "params/dlc/DLCConstants.h"

#include <boost/core/demangle.hpp>

namespace
{
constexpr DLCPlatform currentPlatform = DLCPlatformUtility::CurrentPlatform;

// The pointer form of any_cast returns null on another type instead of throwing, so the two
// failures can be told apart: an empty param gives MissingArgumentException, a filled one of the
// wrong type std::invalid_argument. The match is exact, so a string literal, held as const char*,
// isn't accepted where std::string is needed.
template<class Config, class Parameter>
std::shared_ptr<IDLCConfig> MakeOf(const std::any& param)
{
    if (const auto* given = std::any_cast<Parameter>(&param))
        return std::make_shared<Config>(*given);
    const std::string config = boost::core::demangle(typeid(Config).name());
    // Demangling std::string would give its long template name.
    const std::string needed =
        std::is_same_v<Parameter, std::string> ? "std::string" : boost::core::demangle(typeid(Parameter).name());
    if (!param.has_value())
        throw MissingArgumentException(fmt::format("Class type [{}] needs a {} as parameter", config, needed));
    throw std::invalid_argument(fmt::format("param argument type needs to be {} for {}", needed, config));
}

template<class Config, class Info>
std::shared_ptr<IDLCConfig> Create(const std::string& jsonString, const char* service)
{
    if (jsonString.empty())
    {
        Log::Error("JSON content for {} Configuration is null or empty", service);
        return nullptr;
    }
    const auto info = FromJson<Info>(Json::parse(jsonString));
    // Null keeps a configuration made for another platform from being used here.
    if (info.Platform != currentPlatform)
    {
        Log::Error("Configuration for target platform [{}] does not match current platform [{}]",
                   EnumName(info.Platform), EnumName(currentPlatform));
        return nullptr;
    }
    return DLCConfigFactory::CreateConfiguration<Config>(info);
}
}

std::shared_ptr<IDLCConfig> DLCConfigFactory::LoadEmbeddedConfiguration(ContentHostServices configurationType)
{
    const std::filesystem::path file = configurationType == ContentHostServices::GoogleCloudStorage
                                           ? DLCConstants::GetDefaultGCloudDLCConfigurationFileName(currentPlatform)
                                           : DLCConstants::GetDefaultZCCDDLCConfigurationFileName(currentPlatform);
    // stem drops the extension, since the overload appends .json to the path itself.
    return LoadEmbeddedConfiguration("DLC/" + file.stem().string(), configurationType);
}

std::shared_ptr<IDLCConfig> DLCConfigFactory::LoadEmbeddedConfiguration(const std::string& resourcePath,
                                                                        ContentHostServices configurationType)
{
    std::shared_ptr<IDLCConfig> config;
    // A folder set in resourceFolder replaces the content folder.
    const Files::Path folder = resourceFolder.Get().empty() ? Content::Folder() : *resourceFolder;
    // Any service other than Google Cloud Storage takes the second creator.
    if (const auto text = Files::Read(folder / (resourcePath + ".json")))
        config = configurationType == ContentHostServices::GoogleCloudStorage
                     ? CreateGoogleCloudStorageConfiguration(*text)
                     : CreateZimbrelCloudContentDeliveryConfiguration(*text);
    // The config is null both when no file was read and when the creator refused its text; in the
    // second case Create has already logged the reason.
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

// Compares exact types, so a new IDLCConfig class needs its own branch or ends in the logic_error.
// LocalDLCConfig needs no parameter, and param is ignored for it.
std::shared_ptr<IDLCConfig> DLCConfigFactory::CreateConfiguration(const std::type_info& type, const std::any& param)
{
    if (type == typeid(LocalDLCConfig))
        return std::make_shared<LocalDLCConfig>();
    if (type == typeid(RemoteDLCConfig))
        return MakeOf<RemoteDLCConfig, std::string>(param);
    if (type == typeid(ZimbrelCCDDLCConfig))
        return MakeOf<ZimbrelCCDDLCConfig, ZimbrelCCDDLCConfigInfo>(param);
    if (type == typeid(GoogleCloudStorageDLCConfig))
        return MakeOf<GoogleCloudStorageDLCConfig, GoogleCloudStorageDLCConfigInfo>(param);
    throw std::logic_error(fmt::format("Unhandled IDLCConfig implementation [{}]", boost::core::demangle(type.name())));
}
