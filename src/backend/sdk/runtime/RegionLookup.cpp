#include "backend/sdk/runtime/RegionLookup.h"

#include "backend/sdk/util/Failure.h"

namespace Morvo
{
const RegionEndpoint* RegionLookup::OfProcess()
{
    // LATER(credentials): ask the fallback region factory
    return nullptr;
}

const RegionEndpoint* RegionLookup::OfUrl(const std::string&)
{
    // LATER(credentials): ask the region finder
    return nullptr;
}

std::string RegionLookup::HostOf(const RegionEndpoint&, const std::string&, bool)
{
    // LATER(credentials): the host of the region's endpoint for the service
    throw NotImplementedException("No region is known");
}
}
