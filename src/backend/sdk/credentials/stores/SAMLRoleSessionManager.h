#pragma once

#include "backend/sdk/credentials/roles/TokenService.h"
#include "backend/sdk/credentials/stores/NamedSettingsManager.h"

namespace Morvo
{
/// Keeps the keys of a sign-in in the encrypted store, so that the next run needn't ask the user again.
class SAMLRoleSessionManager
{
public:
    static bool IsAvailable() { return NamedSettingsManager::IsAvailable(); }

    /// None when there is none, it has expired, or it can't be read.
    std::optional<SAMLImmutableCredentials> TryGetRoleSession(const std::string& roleSessionName) const;
    void RegisterRoleSession(const std::string& roleSessionName, const SAMLImmutableCredentials& credentials);

private:
    std::shared_ptr<IPersistenceManager> _store = OpenEncryptedStore();
};
}
