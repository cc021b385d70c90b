#include "backend/sdk/credentials/regions/RegionFinder.h"

#include "backend/sdk/credentials/regions/EndpointDefinitions.h"
#include "backend/sdk/util/log/Logger.h"

namespace Morvo
{
namespace
{
std::string AuthorityOf(std::string_view endpoint)
{
    if (const std::size_t schemeEnd = endpoint.find("://"); schemeEnd != endpoint.npos)
        endpoint.remove_prefix(schemeEnd + 3);
    return ToLower(endpoint.substr(0, endpoint.find('/')));
}

/// The shortest right end of "queue-eu-west-1" that is a region's name.
const RegionEndpoint* RegionAtEndOf(std::string_view segment, const EndpointDefinitions& definitions)
{
    for (std::size_t start = segment.size(); start-- > 0;)
        if ((start == 0 || segment[start - 1] == '-') && definitions.Knows(segment.substr(start)))
            return &RegionEndpoint::GetBySystemName(std::string(segment.substr(start)));
    return nullptr;
}
}

const RegionEndpoint* RegionFinder::FindRegion(std::string_view endpoint)
{
    if (endpoint.empty())
        return &RegionEndpoint::USEast1();
    const auto definitions = EndpointDefinitions::Current();
    const std::string authority = AuthorityOf(endpoint);
    const std::vector<std::string> segments = Split(authority, '.');
    for (auto segment = segments.rbegin(); segment != segments.rend(); ++segment)
    {
        if (*segment == "storage-accelerate")
            return nullptr;
        if (*segment == "us-gov")
            return &RegionEndpoint::USGovernmentWest1();
        if (const RegionEndpoint* region = RegionAtEndOf(*segment, *definitions))
            return region;
    }

    const Logger logger = Logger::GetLogger<RegionFinder>();
    logger.InfoFormat("Unable to find exact matched region in endpoint {}", authority);
    for (const auto& partition : definitions->partitions)
        if (const std::string name = partition.FindRegionName(authority); !name.empty())
        {
            logger.InfoFormat("{} fuzzy region found in endpoint {}", name, authority);
            return &RegionEndpoint::GetBySystemName(name);
        }
    logger.InfoFormat("Unable to find fuzzy matched region in endpoint {}", authority);
    return &RegionEndpoint::USEast1();
}

std::string DetermineRegion(std::string_view url)
{
    const RegionEndpoint* region = RegionFinder::FindRegion(url);
    return region ? region->systemName : "";
}
}
