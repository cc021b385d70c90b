#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfile.h"
#include "backend/sdk/credentials/stores/NamedSettingsManager.h"

namespace Morvo
{
/// The profiles of the encrypted store: pairs of keys, and SAML roles. It can't be made where there is no such store.
class SdkProfileStore : public ICredentialProfileStore
{
public:
    /// None too, and an error in the log, for one that lacks a part.
    std::optional<CredentialProfile> TryGetProfile(const std::string& name) const override;
    std::vector<CredentialProfile> ListProfiles() const override;

    void RegisterProfile(const CredentialProfile& profile) override;
    void UnregisterProfile(const std::string& name) override { accounts.UnregisterObject(name); }
    void RenameProfile(const std::string& from, const std::string& to, bool force = false) override
    {
        accounts.RenameObject(from, to, force);
    }
    void CopyProfile(const std::string& from, const std::string& to, bool force = false) override
    {
        accounts.CopyObject(from, to, force);
    }

    NamedSettingsManager accounts{"RegisteredAccounts"};
};
}
