#pragma once

#include "backend/sdk/credentials/stores/MorvoCredentialsProfile.h"
#include "backend/sdk/credentials/stores/SAMLEndpointManager.h"
#include "backend/sdk/credentials/stores/SdkProfileStore.h"

namespace Morvo
{
/// Short ways to the profiles and SAML endpoints of the encrypted store.
class ProfileManager
{
public:
    static bool IsAvailable() { return NamedSettingsManager::IsAvailable(); }
    /// False too where there is no such store; all that follows fails there.
    static bool IsProfileKnown(const std::string& profileName);

    // Get throws MorvoClientException where TryGet gives none.
    static std::shared_ptr<MorvoCredentials> GetMorvoCredentials(const std::string& profileName);
    static std::shared_ptr<MorvoCredentials> TryGetMorvoCredentials(const std::string& profileName);
    static CredentialProfile GetProfile(const std::string& profileName);
    static SAMLEndpoint GetSAMLEndpoint(const std::string& name) { return SAMLEndpointManager().GetEndpoint(name); }
    static std::optional<SAMLEndpoint> TryGetSAMLEndpoint(const std::string& name);

    static std::vector<std::string> ListProfileNames() { return SdkProfileStore().accounts.ListObjectNames(); }
    static std::vector<CredentialProfile> ListProfiles() { return SdkProfileStore().ListProfiles(); }

    static void RegisterProfile(const std::string& name, const std::string& accessKeyId, const std::string& secretKey);
    /// The endpoint must be registered.
    static void RegisterSAMLRoleProfile(const std::string& name, const std::string& endpointName,
                                        const std::string& roleArn, const std::string& userIdentity,
                                        const std::string& stsRegion = {});
    static void RegisterSAMLEndpoint(const std::string& endpointName, const std::string& endpoint,
                                     SAMLAuthenticationType authenticationType);
    static void UnregisterProfile(const std::string& name) { SdkProfileStore().UnregisterProfile(name); }
    /// Replaces a profile that has the new name.
    static void CopyProfileSettings(const std::string& from, const std::string& to);
};
}
