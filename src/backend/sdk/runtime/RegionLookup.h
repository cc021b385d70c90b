#pragma once

#include <string>

namespace Morvo
{
class RegionEndpoint;

/// All that the road of a request asks about regions.
namespace RegionLookup
{
/// None when no source names one.
const RegionEndpoint* OfProcess();
/// The region that an address's host names; may be none.
const RegionEndpoint* OfUrl(const std::string& url);
std::string HostOf(const RegionEndpoint& region, const std::string& serviceName, bool dualStack);
}
}
