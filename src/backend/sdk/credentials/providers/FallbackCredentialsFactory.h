#pragma once

#include "backend/sdk/credentials/MorvoCredentials.h"
#include "backend/sdk/runtime/HttpMessage.h"

namespace Morvo
{
class ICredentialProfileSource;

/// Finds the process's credentials: a web identity in the variables, the selected profile, keys in the variables, and
/// at last the container's or the virtual machine's. Nothing is looked at until somebody asks.
class FallbackCredentialsFactory
{
public:
    using Credentials = std::shared_ptr<MorvoCredentials>;
    using CredentialsGenerator = std::function<Credentials()>;

    /// What the first generator gives, and the same from then on. Throws MorvoServiceException when all fail.
    static Credentials GetCredentials(bool fallbackToAnonymous = false);

    static std::vector<CredentialsGenerator> CredentialsGenerators();
    static void SetCredentialsGenerators(std::vector<CredentialsGenerator> generators);
    /// Goes back to the usual generators, and forgets what was found.
    static void Reset(const ProxyConfig& proxy = {});

    /// Those of the selected profile.
    static Credentials GetMorvoCredentials(const ICredentialProfileSource& profileSource);
    static Credentials ContainerComputeCredentialsWrapper(const ProxyConfig& proxy = {});
};
}
