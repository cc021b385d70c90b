#pragma once

#include "backend/sdk/credentials/regions/RegionEndpoint.h"

namespace Morvo
{
class RegionFinder
{
public:
    /// The region that an address's host names, else the default one. None for a host that serves all regions.
    static const RegionEndpoint* FindRegion(std::string_view endpoint);
};

/// The name of that region; empty for none.
std::string DetermineRegion(std::string_view url);
}
