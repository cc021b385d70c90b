#pragma once

#include "backend/sdk/credentials/metadata/URIBasedRefreshingCredentialHelper.h"

namespace Morvo
{
/// The keys that a container is given by its host.
class ContainerTaskCredentials : public URIBasedRefreshingCredentialHelper
{
public:
    /// Holds the path of the keys on the host's service.
    static constexpr char pathVariable[] = "Morvo_CONTAINER_CREDENTIALS_RELATIVE_URI";
    static bool IsConfigured();

    explicit ContainerTaskCredentials(ProxyConfig proxy = {});

private:
    std::optional<CredentialsRefreshState> GenerateNewCredentials() override;
    SecurityCredentials Fetch() const;

    const std::string _server;
    const std::string _uri;
    const ProxyConfig _proxy;
};
}
