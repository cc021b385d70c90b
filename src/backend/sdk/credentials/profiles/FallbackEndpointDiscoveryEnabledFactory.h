#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfile.h"

namespace Morvo
{
// The places that may switch endpoint discovery. Each throws InvalidOperationException when it doesn't say.
bool EnvironmentVariableMorvoEndpointDiscoveryEnabled();
bool ProfileMorvoEndpointDiscoveryEnabled(const ICredentialProfileSource& source,
                                          const std::string& profileName = SelectedProfileName());

class FallbackEndpointDiscoveryEnabledFactory
{
public:
    /// What the first of those places says.
    static std::optional<bool> GetEnabled();
};
}
