#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfile.h"

namespace Morvo
{
/// Looks in the SDK's encrypted store, where there is one and no location is given, and then in the shared file.
class CredentialProfileStoreChain : public ICredentialProfileSource
{
public:
    explicit CredentialProfileStoreChain(std::string profilesLocation = {})
        : profilesLocation(std::move(profilesLocation))
    {
    }

    const std::string profilesLocation;

    std::optional<CredentialProfile> TryGetProfile(const std::string& name) const override;
    /// None when there is no such profile, or it is no valid one.
    std::shared_ptr<MorvoCredentials> TryGetMorvoCredentials(const std::string& name) const;
};
}
