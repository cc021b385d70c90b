/*
 * Translates between CredentialProfile and the flat text objects of the encrypted store. A
 * "ProfileType" of "SAML" marks a role, and an object without that mark is read as a pair of keys.
 * A profile that fails to load is logged and left out, so it doesn't hide the others in a list,
 * while registering throws to the caller.
 */
#include "backend/sdk/credentials/stores/SdkProfileStore.h"

#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/credentials/stores/MorvoCredentialsProfile.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"

namespace Morvo
{
namespace
{
constexpr char samlProfileType[] = "SAML";
// Pairs each stored field with its option. Reading and writing both loop over this table, so a
// further text field of a role needs just a row here.
constexpr std::pair<const char*, std::string CredentialProfileOptions::*> samlRoleFields[] = {
    {"EndpointName", &CredentialProfileOptions::endpointName},
    {"RoleArn", &CredentialProfileOptions::roleArn},
    {"UserIdentity", &CredentialProfileOptions::userIdentity},
};

CredentialProfile ProfileOfObject(const ObjectSettings& object)
{
    CredentialProfile profile(object.GetValueOrDefault(NamedSettingsManager::displayNameKey), {});
    profile.uniqueKey = object.UniqueKey();
    if (const std::string region = object.GetValueOrDefault("Region"); !region.empty())
        profile.region = &RegionEndpoint::GetBySystemName(region);
    if (EqualsIgnoringCase(object.GetValueOrDefault("ProfileType"), samlProfileType))
        for (const auto& [field, option] : samlRoleFields)
            profile.options.*option = object.GetValueOrDefault(field);
    else
    {
        // Keys are read through the class that also writes them in RegisterProfile, so their
        // stored form is known only there.
        const auto keys = MorvoCredentialsProfile::LoadFrom(object).credentials->GetCredentials();
        profile.options = {.accessKey = keys->AccessKey(), .secretKey = keys->SecretKey()};
    }
    // Missing fields have been read without complaint up to here; this check is what rejects an
    // incomplete role.
    if (!profile.CanCreateMorvoCredentials())
        throw InvalidDataException("Missing or invalid endpoint or role value in the profile settings.");
    return profile;
}
}

std::optional<CredentialProfile> SdkProfileStore::TryGetProfile(const std::string& name) const
{
    try
    {
        const auto object = accounts.TryGetObject(name);
        if (!object)
            return {};
        CredentialProfile profile = ProfileOfObject(*object);
        // The profile gets a copy of this store, which shares the underlying persistence manager,
        // so it may outlive the object that loaded it.
        profile.credentialProfileStore = std::make_shared<SdkProfileStore>(*this);
        return profile;
    }
    catch (const std::exception& failure)
    {
        Logger::GetLogger<SdkProfileStore>().Error(failure, "Unable to load profile {0}", name);
        return {};
    }
}

std::vector<CredentialProfile> SdkProfileStore::ListProfiles() const
{
    std::vector<CredentialProfile> profiles;
    // Each name is looked up again on its own, so the result can be shorter than the list of
    // names.
    for (const std::string& name : accounts.ListObjectNames())
        if (auto profile = TryGetProfile(name))
            profiles.push_back(*std::move(profile));
    return profiles;
}

void SdkProfileStore::RegisterProfile(const CredentialProfile& profile)
{
    using enum CredentialProfileType;
    ObjectSettings object;
    if (profile.ProfileType() == Basic)
        MorvoCredentialsProfile::Store(object, profile.options.accessKey, profile.options.secretKey);
    else if (profile.ProfileType() == SAMLRole || profile.ProfileType() == SAMLRoleUserIdentity)
    {
        // Both role types get the same mark. Nothing else records which of them it was, so after
        // reading that has to follow from the fields present; this is why empty ones are left out.
        object.Set("ProfileType", samlProfileType);
        for (const auto& [field, option] : samlRoleFields)
            if (!(profile.options.*option).empty())
                object.Set(field, profile.options.*option);
    }
    else
        throw ArgumentException("The SDK's store holds only pairs of keys and SAML roles.", "profile");
    if (profile.region)
        object.Set("Region", profile.region->systemName);
    // Reached only once the object is complete: an unsupported profile type throws above and
    // leaves the store untouched.
    accounts.RegisterObject(profile.name, object);
}
}
