#pragma once

#include "backend/sdk/credentials/metadata/URIBasedRefreshingCredentialHelper.h"

namespace Morvo
{
/// The keys of one role of this virtual machine. It asks for them every hour; while the service fails, the old ones
/// serve until they really expire.
class InstanceProfileMorvoCredentials : public URIBasedRefreshingCredentialHelper
{
public:
    /// For the first role that the service lists.
    explicit InstanceProfileMorvoCredentials(const ProxyConfig& proxy = {});
    explicit InstanceProfileMorvoCredentials(std::string role, ProxyConfig proxy = {});

    const std::string role;

    static std::vector<std::string> GetAvailableRoles(const ProxyConfig& proxy = {});
    static std::string GetFirstRole(const ProxyConfig& proxy = {});

    static std::string RolesUri();
    static std::string InfoUri();
    std::string CurrentRoleUri() const { return RolesUri() + role; }

private:
    std::optional<CredentialsRefreshState> GenerateNewCredentials() override;
    CredentialsRefreshState GetRefreshState(const HttpHeaders& token) const;

    const ProxyConfig _proxy;
    /// With the keys' real expiration.
    std::optional<CredentialsRefreshState> _currentRefreshState;
};
}
