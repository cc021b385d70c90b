#pragma once

#include "backend/sdk/credentials/RefreshingMorvoCredentials.h"
#include "backend/sdk/credentials/stores/SAMLEndpointManager.h"
#include "backend/sdk/credentials/stores/SAMLRoleSessionManager.h"

#include <any>

namespace Morvo
{
struct FederatedAuthenticationCancelledException : Failure
{
    using Failure::Failure;
};

/// The endpoint didn't accept the user, who may try again.
struct FederatedAuthenticationFailureException : Failure
{
    using Failure::Failure;
};

struct CredentialRequestCallbackArgs
{
    std::string profileName;
    std::string userIdentity;
    std::any customState;
    bool previousAuthenticationFailed;
};

struct FederatedMorvoCredentialsOptions
{
    /// Asks the user to sign in; none cancels.
    std::function<std::optional<NetworkCredential>(const CredentialRequestCallbackArgs&)> credentialRequestCallback =
        {};
    std::any customCallbackState = {};
    /// Empty: the platform's own identity signs in.
    std::string userIdentity = {};
    std::string profileName = {};
    const RegionEndpoint* tokenServiceRegion = nullptr;
    ProxyConfig proxySettings = {};
};

/// The temporary keys of a role, for a user who signs in at a SAML endpoint. It needs the encrypted store.
class FederatedMorvoCredentials : public RefreshingMorvoCredentials
{
    SAMLRoleSessionManager _sessionManager; // first: without the store nothing else matters

public:
    FederatedMorvoCredentials(SAMLEndpoint samlEndpoint, std::string roleArn,
                              FederatedMorvoCredentialsOptions options = {});

    const SAMLEndpoint samlEndpoint;
    const std::string roleArn;

    // Any thread may read and change them.
    FederatedMorvoCredentialsOptions Options() const;
    void ChangeOptions(const std::function<void(FederatedMorvoCredentialsOptions&)>& change);

private:
    std::optional<CredentialsRefreshState> GenerateNewCredentials() override;
    std::optional<NetworkCredential> AskUser(bool previousAuthenticationFailed) const;
    CredentialsRefreshState Authenticate(const std::optional<NetworkCredential>& userCredential);
    std::string SessionName() const;

    mutable std::mutex _syncLock;
    FederatedMorvoCredentialsOptions _options;
};
}
