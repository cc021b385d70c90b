/*
 * Offers static shortcuts that build a store object for one call and hand the work to it, so
 * nothing is cached here between calls. Lookups come in two kinds: those that turn a failure into
 * an empty result, and those that throw MorvoClientException with the name in the text.
 * Registering a SAML role reads its endpoint first, so endpoints have to be registered before the
 * roles that use them.
 */
#include "backend/sdk/credentials/stores/ProfileManager.h"

#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/log/Logger.h"

namespace Morvo
{
bool ProfileManager::IsProfileKnown(const std::string& profileName)
{
    // The availability test must come first, because SdkProfileStore can't be made without an
    // encrypted store. Only presence is tested, so a profile whose values can't be read still
    // counts as known.
    return IsAvailable() && SdkProfileStore().accounts.TryGetObject(profileName);
}

std::shared_ptr<MorvoCredentials> ProfileManager::GetMorvoCredentials(const std::string& profileName)
{
    if (auto credentials = TryGetMorvoCredentials(profileName))
        return credentials;
    // The cause has already been logged and dropped by TryGetMorvoCredentials, so one message has
    // to cover both a missing and a broken profile.
    throw MorvoClientException(
        fmt::format("A profile named {0} has not been registered or contains invalid data.", profileName));
}

std::shared_ptr<MorvoCredentials> ProfileManager::TryGetMorvoCredentials(const std::string& profileName)
{
    try
    {
        return MorvoCredentialsProfile::LoadFrom(profileName).credentials;
    }
    catch (const std::exception& failure)
    {
        Logger::GetLogger<ProfileManager>().Error(failure, "Error loading Morvo credentials from profile {0}",
                                                  profileName);
        return nullptr;
    }
}

CredentialProfile ProfileManager::GetProfile(const std::string& profileName)
{
    if (auto profile = SdkProfileStore().TryGetProfile(profileName))
        return *std::move(profile);
    // TryGetProfile gives none in both cases, so a second lookup by name tells a broken profile
    // from a missing one.
    throw MorvoClientException(IsProfileKnown(profileName)
                                   ? fmt::format("A profile named {0} was found but could not be loaded.", profileName)
                                   : fmt::format("A profile named {0} has not been registered.", profileName));
}

std::optional<SAMLEndpoint> ProfileManager::TryGetSAMLEndpoint(const std::string& name)
{
    try
    {
        return GetSAMLEndpoint(name);
    }
    catch (const MorvoClientException&)
    {
        return {};
    }
}

void ProfileManager::RegisterProfile(const std::string& name, const std::string& accessKeyId,
                                     const std::string& secretKey)
{
    MorvoCredentialsProfile::Persist(name, accessKeyId, secretKey);
}

void ProfileManager::RegisterSAMLRoleProfile(const std::string& name, const std::string& endpointName,
                                             const std::string& roleArn, const std::string& userIdentity,
                                             const std::string& stsRegion)
{
    // The lookup throws for an endpoint that isn't registered, before anything is written.
    CredentialProfile profile(
        name, {.endpointName = GetSAMLEndpoint(endpointName).name, .roleArn = roleArn, .userIdentity = userIdentity});
    // Without a region the pointer stays null and RegisterProfile stores no "Region" field.
    if (!stsRegion.empty())
        profile.region = &RegionEndpoint::GetBySystemName(stsRegion);
    SdkProfileStore().RegisterProfile(profile);
}

void ProfileManager::RegisterSAMLEndpoint(const std::string& endpointName, const std::string& endpoint,
                                          SAMLAuthenticationType authenticationType)
{
    SAMLEndpointManager().RegisterEndpoint({endpointName, Uri(endpoint), authenticationType});
}

void ProfileManager::CopyProfileSettings(const std::string& from, const std::string& to)
{
    // The `true` is `force`; without it a taken target name would throw ArgumentException.
    SdkProfileStore().CopyProfile(from, to, true);
}
}
