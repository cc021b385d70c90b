#pragma once

#include "backend/sdk/credentials/profiles/CredentialProfile.h"
#include "backend/sdk/credentials/regions/RegionEndpoint.h"

namespace Morvo
{
// The places that may name the process's region. Each throws InvalidOperationException when it names none.
const RegionEndpoint& AppConfigMorvoRegion();
const RegionEndpoint& EnvironmentVariableMorvoRegion();
const RegionEndpoint& ProfileMorvoRegion(const ICredentialProfileSource& source,
                                         const std::string& profileName = SelectedProfileName());
const RegionEndpoint& InstanceProfileMorvoRegion();

class FallbackRegionFactory
{
public:
    /// From the first of those places that names one, and the same from then on; may be none.
    /// Asking for instance metadata where there is no such service can take half a minute.
    static const RegionEndpoint* GetRegionEndpoint(bool includeInstanceMetadata = true);
    static void Reset();
};
}
