#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"
#include "backend/sdk/credentials/profiles/CredentialProfile.h"
#include "backend/sdk/util/Failure.h"

namespace Morvo
{
/// Makes the provider that a profile describes; nothing is fetched or run yet. `profileSource` has the profiles that
/// it refers to. Get throws InvalidDataException where TryGet gives none, and with `nonCallbackOnly`
/// InvalidOperationException for a profile that would have to ask the user.
class MorvoCredentialsFactory
{
public:
    using Credentials = std::shared_ptr<MorvoCredentials>;

    static Credentials GetMorvoCredentials(const CredentialProfile& profile,
                                           const ICredentialProfileSource& profileSource, bool nonCallbackOnly = false);
    static Credentials GetMorvoCredentials(const CredentialProfileOptions& options,
                                           const ICredentialProfileSource& profileSource, bool nonCallbackOnly = false);
    /// The name may be empty.
    static Credentials GetMorvoCredentials(const std::string& profileName,
                                           const ICredentialProfileSource& profileSource,
                                           const CredentialProfileOptions& options, const RegionEndpoint* stsRegion,
                                           bool nonCallbackOnly);

    template<class ProfileOrOptions>
    static Credentials TryGetMorvoCredentials(const ProfileOrOptions& profile,
                                              const ICredentialProfileSource& profileSource)
    {
        try
        {
            return GetMorvoCredentials(profile, profileSource);
        }
        catch (const Failure&)
        {
            return nullptr;
        }
    }

    static bool IsCallbackRequired(std::optional<CredentialProfileType> profileType);
};
}
