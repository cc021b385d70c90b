#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfileTypeDetector.h"
#include "backend/sdk/runtime/FallbackSettings.h"
#include "backend/sdk/util/text/Text.h"

#include <map>
#include <memory>

namespace Morvo
{
class ICredentialProfileSource;
class ICredentialProfileStore;
class MorvoCredentials;
class RegionEndpoint;

BOOST_DEFINE_ENUM_CLASS(StsRegionalEndpointsValue, Legacy, Regional)
BOOST_DEFINE_ENUM_CLASS(StorageUsEast1RegionalEndpointValue, Legacy, Regional)

/// Credentials and a few settings that are kept under a name outside the program.
class CredentialProfile
{
public:
    using Properties = std::map<std::string, std::string, LessIgnoringCase>;

    CredentialProfile(std::string name, CredentialProfileOptions options);

    std::string name;
    CredentialProfileOptions options;
    /// The user's own, which mean nothing to the SDK.
    Properties properties;

    const RegionEndpoint* region = nullptr;
    /// A UUID.
    std::optional<std::string> uniqueKey;
    std::optional<bool> endpointDiscoveryEnabled;
    std::optional<bool> storageUseArnRegion;
    std::optional<StsRegionalEndpointsValue> stsRegionalEndpoints;
    std::optional<StorageUsEast1RegionalEndpointValue> storageRegionalEndpoint;
    std::optional<RequestRetryMode> retryMode;
    std::optional<int> maxAttempts;

    /// Where it was found.
    std::shared_ptr<ICredentialProfileStore> credentialProfileStore;

    std::optional<CredentialProfileType> ProfileType() const
    {
        return CredentialProfileTypeDetector::DetectProfileType(options);
    }
    bool CanCreateMorvoCredentials() const { return ProfileType().has_value(); }
    bool IsCallbackRequired() const;

    /// `profileSource` has the profiles that this one refers to.
    std::shared_ptr<MorvoCredentials> GetMorvoCredentials(const ICredentialProfileSource& profileSource,
                                                          bool nonCallbackOnly = false) const;
};

/// What Morvo_PROFILE says, else "default".
std::string SelectedProfileName();

class ICredentialProfileSource
{
public:
    virtual ~ICredentialProfileSource() = default;
    virtual std::optional<CredentialProfile> TryGetProfile(const std::string& name) const = 0;

    // How those who take a setting from a profile tell of it.
    std::string FoundSettingText(std::string_view key, std::string_view profileName) const;
    std::string MissingSettingText(std::string_view key, std::string_view profileName) const;
    std::string MissingProfileText(std::string_view profileName) const;
};

class ICredentialProfileStore : public ICredentialProfileSource
{
public:
    virtual std::vector<CredentialProfile> ListProfiles() const = 0;
    std::vector<std::string> ListProfileNames() const;

    /// Replaces a profile of that name. Throws ArgumentException for one that the store can't hold.
    virtual void RegisterProfile(const CredentialProfile& profile) = 0;
    virtual void UnregisterProfile(const std::string& name) = 0;

    // Both throw ArgumentException when there is no such profile, and without `force` when the new name is taken.
    virtual void RenameProfile(const std::string& from, const std::string& to, bool force = false) = 0;
    virtual void CopyProfile(const std::string& from, const std::string& to, bool force = false) = 0;
};
}
