#pragma once

#include "params/dlc/IDLCConfig.h"

#include "engine/core/PerGame.h"
#include <any>
#include <filesystem>
#include <memory>

enum class ContentHostServices
{
    ZimbrelContentCloudDelivery,
    GoogleCloudStorage
};
DESCRIBE_ENUM(ContentHostServices, ZimbrelContentCloudDelivery, GoogleCloudStorage)

/// Reads the configurations that a build may bring along under content/DLC. None when there is no usable one; the log
/// tells why.
class DLCConfigFactory
{
public:
    /// Where the folder DLC is looked for; empty: in the content.
    static inline PerGame<std::filesystem::path> resourceFolder;

    static std::shared_ptr<IDLCConfig> LoadEmbeddedConfiguration(ContentHostServices configurationType);
    static std::shared_ptr<IDLCConfig> LoadEmbeddedConfiguration(const std::string& resourcePath,
                                                                 ContentHostServices configurationType);

    static std::shared_ptr<IDLCConfig> CreateZimbrelCloudContentDeliveryConfiguration(const std::string& jsonString);
    static std::shared_ptr<IDLCConfig> CreateGoogleCloudStorageConfiguration(const std::string& jsonString);

    /// From an address or a record, whichever the class is made of. Throws for anything else.
    template<class T>
    static std::shared_ptr<IDLCConfig> CreateConfiguration(const std::any& param = {})
    {
        return CreateConfiguration(typeid(T), param);
    }

private:
    static std::shared_ptr<IDLCConfig> CreateConfiguration(const std::type_info& type, const std::any& param);
};
