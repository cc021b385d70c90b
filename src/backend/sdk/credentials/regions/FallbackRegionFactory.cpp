#include "backend/sdk/credentials/regions/FallbackRegionFactory.h"

#include "backend/sdk/credentials/FirstThatWorks.h"
#include "backend/sdk/credentials/profiles/CredentialProfileStoreChain.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/metadata/ComputeInstanceMetadata.h"

namespace Morvo
{
namespace
{
std::mutex processRegionLock;
const RegionEndpoint* processRegion = nullptr;

const RegionEndpoint& ToldRegion(const RegionEndpoint& region, const std::string& whereFound)
{
    Logger::GetLogger<FallbackRegionFactory>().InfoFormat("{}", whereFound);
    return region;
}
}

const RegionEndpoint& AppConfigMorvoRegion()
{
    const std::string name = MorvoConfigs::Snapshot()->morvoRegion;
    if (name.empty())
        throw InvalidOperationException(
            "The app.config/web.config files for the application did not contain region information");
    const RegionEndpoint& region = RegionEndpoint::GetBySystemName(name);
    return ToldRegion(region, fmt::format("Region {0} found using {1} setting in application configuration file.",
                                          region.systemName, ConfigKeys::morvoRegionKey));
}

const RegionEndpoint& EnvironmentVariableMorvoRegion()
{
    const std::string name = GetEnvironmentVariable("Morvo_REGION").value_or("");
    if (name.empty())
        throw InvalidOperationException("The environment variable Morvo_REGION was not set with Morvo region data.");
    return ToldRegion(RegionEndpoint::GetBySystemName(name), "Region found using environment variable.");
}

const RegionEndpoint& ProfileMorvoRegion(const ICredentialProfileSource& source, const std::string& profileName)
{
    const auto profile = source.TryGetProfile(profileName);
    if (!profile)
        throw InvalidOperationException(source.MissingProfileText(profileName));
    if (!profile->region)
        throw InvalidOperationException(source.MissingSettingText("Region", profileName));
    return ToldRegion(*profile->region, source.FoundSettingText("Region", profileName));
}

const RegionEndpoint& InstanceProfileMorvoRegion()
{
    const RegionEndpoint* region = ComputeInstanceMetadata::Region();
    if (!region)
        throw InvalidOperationException(
            "Compute instance metadata was not available or did not contain region information.");
    return ToldRegion(*region, "Region found using Compute instance metadata.");
}

const RegionEndpoint* FallbackRegionFactory::GetRegionEndpoint(bool includeInstanceMetadata)
{
    std::vector<std::function<const RegionEndpoint*()>> generators = {
        [] { return &AppConfigMorvoRegion(); },
        [] { return &EnvironmentVariableMorvoRegion(); },
        [] { return &ProfileMorvoRegion(CredentialProfileStoreChain()); },
    };
    if (includeInstanceMetadata)
        generators.push_back([] { return &InstanceProfileMorvoRegion(); });

    std::scoped_lock guard(processRegionLock);
    if (!processRegion)
        processRegion = FirstThatWorks(generators);
    return processRegion;
}

void FallbackRegionFactory::Reset()
{
    std::scoped_lock guard(processRegionLock);
    processRegion = nullptr;
}
}
