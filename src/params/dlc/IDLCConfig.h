#pragma once

#include "engine/core/Described.h"

#include <string>

enum class DLCMode
{
    Local,
    Remote
};
DESCRIBE_ENUM(DLCMode, Local, Remote)

enum class DLCStage
{
    Development,
    Staging,
    Production
};
DESCRIBE_ENUM(DLCStage, Development, Staging, Production)

enum class DLCPlatform
{
    Android,
    iOS
};
DESCRIBE_ENUM(DLCPlatform, Android, iOS)

/// Where levels come from that are not part of the installed game.
class IDLCConfig
{
public:
    virtual ~IDLCConfig() = default;

    virtual DLCMode Mode() const = 0;
    virtual DLCStage Stage() const = 0;
    virtual std::string Version() const = 0;

    /// Replaces "DLC_PLACEHOLDER" in the locations of remote assets. Empty when there are none.
    virtual std::string FullBaseURI() const = 0;
};
