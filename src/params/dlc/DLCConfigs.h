/*
 * Describes the places DLC can come from as IDLCConfig classes that answer with a mode, a stage, a
 * version and a base address. The two hosted services are built from info structs with public
 * fields; their constructors check the contents and keep private copies. DLCManager looks at Mode
 * to skip update checks for local content and asks FullBaseURI again for each location it
 * transforms.
 */
#pragma once

#include "params/dlc/IDLCConfig.h"

#include "engine/core/PerGame.h"
#include <stdexcept>

// A std::runtime_error, unlike the std::invalid_argument that the other configurations throw, so a
// handler for std::logic_error doesn't catch it.
struct MissingArgumentException : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Where the two services are. A build's configuration may say otherwise.
struct ContentHostSettings
{
    // Without the colon and slashes, which FullBaseURI adds.
    static inline PerGame<std::string> scheme{"https"};
    static inline PerGame<std::string> cloudStorageHost{"storage.fenwoble.invalid"};
    // Begins with a dot because the project's id is put directly before it as the first part of
    // the host name.
    static inline PerGame<std::string> clientApiHostSuffix{".content.zimbrel.invalid"};
};

/// The installed game only.
class LocalDLCConfig : public IDLCConfig
{
public:
    DLCMode Mode() const override { return DLCMode::Local; }
    DLCStage Stage() const override { return DLCStage::Development; }
    std::string Version() const override { return {}; }
    // DLC_PLACEHOLDER is then replaced by nothing.
    std::string FullBaseURI() const override { return {}; }
};

/// Any host, by its address.
class RemoteDLCConfig : public IDLCConfig
{
public:
    // Throws std::invalid_argument unless the address is absolute and starts with http: or https:.
    explicit RemoteDLCConfig(std::string url);

    DLCMode Mode() const override { return DLCMode::Remote; }
    DLCStage Stage() const override { return DLCStage::Development; }
    std::string Version() const override { return {}; }
    std::string FullBaseURI() const override { return _url; }

private:
    std::string _url;
};

struct BaseServiceConfigInfo
{
    std::string ProjectID;
    DLCStage Stage = DLCStage::Development;
    DLCPlatform Platform = DLCPlatform::Android;

    DESCRIBE(BaseServiceConfigInfo, (), (ProjectID, Stage, Platform))
};

enum class ZimbrelCCDContentTargetMethod
{
    Default,
    Release,
    Badge
};
DESCRIBE_ENUM(ZimbrelCCDContentTargetMethod, Default, Release, Badge)

struct ZimbrelCCDDLCConfigInfo : BaseServiceConfigInfo
{
    std::string BucketID;
    ZimbrelCCDContentTargetMethod TargetMethod = ZimbrelCCDContentTargetMethod::Default;
    std::string TargetSpecifier; // a release's id or a badge's name

    DESCRIBE(ZimbrelCCDDLCConfigInfo, (BaseServiceConfigInfo), (BucketID, TargetMethod, TargetSpecifier))
};

/// A bucket of the content-delivery service: its newest content, one release, or what wears a badge.
class ZimbrelCCDDLCConfig : public IDLCConfig
{
public:
    explicit ZimbrelCCDDLCConfig(const ZimbrelCCDDLCConfigInfo& info);

    // May be called after construction too: locations transformed from then on use the new target,
    // those already given out keep the old one.
    void UpdateContentMethod(ZimbrelCCDContentTargetMethod targetMethod, std::string targetSpecifierID);

    DLCMode Mode() const override { return DLCMode::Remote; }
    DLCStage Stage() const override { return _stage; }
    std::string Version() const override;
    std::string FullBaseURI() const override;

private:
    std::string _projectID;
    std::string _bucketID;
    DLCStage _stage;
    ZimbrelCCDContentTargetMethod _targetMethod = ZimbrelCCDContentTargetMethod::Default;
    // Never empty for Release or Badge; UpdateContentMethod sees to that.
    std::string _methodSpecifierID;
};

struct GoogleCloudStorageDLCConfigInfo : BaseServiceConfigInfo
{
    std::string BucketName;
    std::string Version;

    DESCRIBE(GoogleCloudStorageDLCConfigInfo, (BaseServiceConfigInfo), (BucketName, Version))
};

/// A public folder of a cloud storage, one for each version.
class GoogleCloudStorageDLCConfig : public IDLCConfig
{
public:
    explicit GoogleCloudStorageDLCConfig(const GoogleCloudStorageDLCConfigInfo& info);

    DLCMode Mode() const override { return DLCMode::Remote; }
    DLCStage Stage() const override { return _stage; }
    // Also the last folder of the address, so the constructor refuses an empty one.
    std::string Version() const override { return _version; }
    std::string FullBaseURI() const override;

private:
    DLCStage _stage;
    std::string _bucketName;
    std::string _version;
};
