#include "backend/sdk/credentials/profiles/CredentialProfileStoreChain.h"

#include "backend/sdk/credentials/profiles/SharedCredentialsFile.h"
#include "backend/sdk/credentials/providers/MorvoCredentialsFactory.h"
#include "backend/sdk/credentials/stores/SdkProfileStore.h"

namespace Morvo
{
std::optional<CredentialProfile> CredentialProfileStoreChain::TryGetProfile(const std::string& name) const
{
    if (profilesLocation.empty() && NamedSettingsManager::IsAvailable())
        if (auto profile = SdkProfileStore().TryGetProfile(name))
            return profile;
    return SharedCredentialsFile(profilesLocation).TryGetProfile(name);
}

std::shared_ptr<MorvoCredentials> CredentialProfileStoreChain::TryGetMorvoCredentials(const std::string& name) const
{
    const auto profile = TryGetProfile(name);
    return profile ? MorvoCredentialsFactory::TryGetMorvoCredentials(*profile, *this) : nullptr;
}
}
