/*
 * Answers region questions by passing each one on to the class that knows, so callers of
 * RegionLookup.h need only strings and RegionEndpoint pointers, not those classes' own headers.
 */
#include "backend/sdk/runtime/RegionLookup.h"

#include "backend/sdk/credentials/regions/FallbackRegionFactory.h"
#include "backend/sdk/credentials/regions/RegionFinder.h"

namespace Morvo
{
const RegionEndpoint* RegionLookup::OfProcess()
{
    return FallbackRegionFactory::GetRegionEndpoint();
}

const RegionEndpoint* RegionLookup::OfUrl(const std::string& url)
{
    return RegionFinder::FindRegion(url);
}

std::string RegionLookup::HostOf(const RegionEndpoint& region, const std::string& serviceName, bool dualStack)
{
    return region.GetEndpointForService(serviceName, dualStack).hostname;
}
}
