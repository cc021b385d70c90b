#pragma once

#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/util/Time.h"
#include "backend/sdk/util/text/Text.h"

#include <set>

namespace Morvo
{
struct MorvoPublicIpAddressRange
{
    enum class AddressFormat
    {
        Ipv4,
        Ipv6
    };

    /// "192.0.2.0/24"
    std::string ipPrefix;
    AddressFormat ipAddressFormat;
    std::string region;
    std::string service;
    std::string networkBorderGroup;
};

/// The published list of the addresses that the backend's machines have.
class MorvoPublicIpAddressRanges
{
public:
    using Ranges = std::vector<MorvoPublicIpAddressRange>;

    static constexpr char morvoServiceKey[] = "MORVO";
    static constexpr char computeServiceKey[] = "COMPUTE";
    static constexpr char edgeCacheServiceKey[] = "EDGECACHE";
    static constexpr char nameServiceServiceKey[] = "NAMESERVICE";
    static constexpr char nameServiceHealthChecksServiceKey[] = "NAMESERVICE_HEALTHCHECKS";
    static constexpr char globalRegionIdentifier[] = "GLOBAL";

    static std::string IpAddressRangeEndpoint();

    /// Blocks. Throws MorvoServiceException after the third attempt.
    static MorvoPublicIpAddressRanges Load(const ProxyConfig& proxy = {});
    /// Throws InvalidDataException.
    static MorvoPublicIpAddressRanges Parse(std::string_view fileContent);

    Instant createDate;
    Ranges allAddressRanges;

    std::set<std::string, LessIgnoringCase> ServiceKeys() const;

    // In any case. They throw when the list is empty.
    Ranges AddressRangesByServiceKey(std::string_view serviceKey) const;
    Ranges AddressRangesByRegion(std::string_view regionIdentifier) const;
    Ranges AddressRangesByNetworkBorderGroup(std::string_view networkBorderGroup) const;

private:
    Ranges Where(std::string MorvoPublicIpAddressRange::*field, std::string_view value) const;
};
}
