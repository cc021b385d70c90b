#include "backend/sdk/credentials/regions/RegionEndpoint.h"

#include "backend/sdk/credentials/regions/EndpointDefinitions.h"

#include <mutex>

namespace Morvo
{
const RegionEndpoint& RegionEndpoint::GetBySystemName(const std::string& systemName, const std::string& displayName)
{
    static std::mutex lock;
    static auto& regions = *[]
    {
        auto* builtIn = new std::map<std::string, const RegionEndpoint*, LessIgnoringCase>;
        for (const auto& [name, shown] : EndpointDefinitions::BuiltInRegions())
            builtIn->emplace(name, new RegionEndpoint(name, shown));
        return builtIn;
    }();

    std::scoped_lock guard(lock);
    if (!regions.contains(systemName))
    {
        const std::string shown =
            displayName.empty() ? EndpointDefinitions::Current()->DisplayNameOf(systemName) : displayName;
        regions.emplace(systemName, new RegionEndpoint(systemName, shown));
    }
    return *regions.at(systemName);
}

const RegionEndpoint& RegionEndpoint::GetRegionEndpointOverride(const RegionEndpoint& region)
{
    return &region == &USEast1Regional() ? USEast1() : region;
}

std::vector<const RegionEndpoint*> RegionEndpoint::EnumerableAllRegions()
{
    std::vector<const RegionEndpoint*> all;
    const auto definitions = EndpointDefinitions::Current();
    for (const auto& partition : definitions->partitions)
        for (const auto& region : partition.regions)
            all.push_back(&GetBySystemName(region.first));
    return all;
}

std::string RegionEndpoint::PartitionName() const
{
    return EndpointDefinitions::Current()->PartitionOf(systemName).name;
}

std::string RegionEndpoint::PartitionDnsSuffix() const
{
    return EndpointDefinitions::Current()->PartitionOf(systemName).DnsSuffix();
}

RegionEndpoint::Endpoint RegionEndpoint::GetEndpointForService(const std::string& serviceName, bool dualStack) const
{
    const std::string& name = GetRegionEndpointOverride(*this).systemName;
    return EndpointDefinitions::Current()->PartitionOf(name).EndpointOf(serviceName, name, dualStack);
}
}
