#pragma once

#include "engine/core/EnumName.h"
#include "params/dlc/IDLCConfig.h"

class DLCPlatformUtility
{
public:
    static constexpr DLCPlatform CurrentPlatform =
        DLCPlatform::Android; // the content that this build shares with phones
};

/// The files under content/DLC.
class DLCConstants
{
public:
    static std::string GetDefaultZCCDDLCConfigurationFileName(DLCPlatform platform)
    {
        return "DLC_ZCCD_" + EnumName(platform) + "_Default.json";
    }
    static std::string GetDefaultGCloudDLCConfigurationFileName(DLCPlatform platform)
    {
        return "DLC_GCloud_" + EnumName(platform) + "_Default.json";
    }
};
