#pragma once

#include "params/dlc/IDLCConfig.h"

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
    static std::shared_ptr<IDLCConfig> LoadEmbeddedConfiguration(ContentHostServices configurationType);
    static std::shared_ptr<IDLCConfig> LoadEmbeddedConfiguration(const std::string& resourcePath,
                                                                 ContentHostServices configurationType);

    static std::shared_ptr<IDLCConfig> CreateZimbrelCloudContentDeliveryConfiguration(const std::string& jsonString);
    static std::shared_ptr<IDLCConfig> CreateGoogleCloudStorageConfiguration(const std::string& jsonString);
};
