/*
 * Downloads the published list of IP address ranges, parses its JSON and answers queries on it.
 * Load fetches and parses with a few tries, and Parse puts the IPv4 and IPv6 lists into one
 * vector, told apart by their format. The queries by service, region and border group differ only
 * in the field that they pass to Where, which walks that vector.
 */
#include "backend/sdk/util/http/MorvoPublicIpAddressRanges.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/http/HttpOneShot.h"
#include "backend/sdk/util/text/JsonDocument.h"

namespace Morvo
{
std::string MorvoPublicIpAddressRanges::IpAddressRangeEndpoint()
{
    return MorvoConfigs::Snapshot()->ipRangesEndpoint + "/ip-ranges.json";
}

// Blocks the caller for the downloads and for up to 2 seconds of pauses between them.
MorvoPublicIpAddressRanges MorvoPublicIpAddressRanges::Load(const ProxyConfig& proxy)
{
    constexpr int attempts = 3;
    std::chrono::milliseconds pause(100);
    for (int attempt = 1;; ++attempt)
        try
        {
            // Parsing belongs to the attempt, so a garbled file is fetched anew, just as after a
            // failed download.
            return Parse(DownloadStringContent(IpAddressRangeEndpoint(), {.proxy = proxy}));
        }
        catch (const std::exception&)
        {
            // The last failure is kept as the inner one; the earlier ones are dropped.
            if (attempt == attempts)
                throw MorvoServiceException(
                    fmt::format("Error downloading public IP address ranges file from {0}.", IpAddressRangeEndpoint()),
                    std::current_exception());
            // Multiplied before the wait: 400 ms after the first failure and 1600 ms after the
            // second. The third throws above.
            Sleep(pause *= 4);
        }
}

MorvoPublicIpAddressRanges MorvoPublicIpAddressRanges::Parse(std::string_view fileContent)
{
    using AddressFormat = MorvoPublicIpAddressRange::AddressFormat;
    try
    {
        const JsonDocument json = ParseJsonObject(fileContent);
        MorvoPublicIpAddressRanges ranges;
        // "2024-03-05-07-08-09" is read as 07:08:09 on that day. A date in another form doesn't
        // spoil the file; the current time stands in for it.
        ranges.createDate =
            TryParseExact(TextMember(json, "createDate"), "%Y-%m-%d-%H-%M-%S").value_or(CorrectedUtcNow());
        // Both lists have the same shape but for the name of the address member, so one reader
        // serves them.
        const auto read = [&](const char* list, const char* prefix, AddressFormat format)
        {
            if (!json.at(list).is_array())
                throw InvalidDataException("Expected array content for ip_prefixes and/or ipv6_prefixes keys.");
            for (const JsonDocument& row : json.at(list))
                ranges.allAddressRanges.push_back({row.at(prefix), format, TextMember(row, "region"),
                                                   TextMember(row, "service"),
                                                   TextMember(row, "network_border_group")});
        };
        // IPv4 rows come first, and queries keep this order.
        read("prefixes", "ip_prefix", AddressFormat::Ipv4);
        read("ipv6_prefixes", "ipv6_prefix", AddressFormat::Ipv6);
        return ranges;
    }
    catch (const std::exception&)
    {
        // Whatever went wrong above, be it the syntax, a list that is no array or a row without
        // its address, reaches the caller as this one kind, with the cause inside.
        throw InvalidDataException("IP address ranges content in unexpected/invalid format.", std::current_exception());
    }
}

std::set<std::string, LessIgnoringCase> MorvoPublicIpAddressRanges::ServiceKeys() const
{
    // Names that differ only in case count as one, and the spelling met first stays. This fits
    // Where, which ignores case as well.
    std::set<std::string, LessIgnoringCase> keys;
    for (const MorvoPublicIpAddressRange& range : allAddressRanges)
        keys.insert(range.service);
    return keys;
}

auto MorvoPublicIpAddressRanges::AddressRangesByServiceKey(std::string_view serviceKey) const -> Ranges
{
    return Where(&MorvoPublicIpAddressRange::service, serviceKey);
}

auto MorvoPublicIpAddressRanges::AddressRangesByRegion(std::string_view regionIdentifier) const -> Ranges
{
    return Where(&MorvoPublicIpAddressRange::region, regionIdentifier);
}

auto MorvoPublicIpAddressRanges::AddressRangesByNetworkBorderGroup(std::string_view networkBorderGroup) const -> Ranges
{
    return Where(&MorvoPublicIpAddressRange::networkBorderGroup, networkBorderGroup);
}

// Takes the field to compare as a pointer to member and returns copies of the matching rows, which
// stay valid without this object.
auto MorvoPublicIpAddressRanges::Where(std::string MorvoPublicIpAddressRange::*field, std::string_view value) const
    -> Ranges
{
    // Having no data at all is an error, whereas a value that matches no row gives an empty
    // result.
    if (allAddressRanges.empty())
        throw InvalidOperationException("No address range data has been loaded and parsed.");
    Ranges found;
    for (const MorvoPublicIpAddressRange& range : allAddressRanges)
        if (EqualsIgnoringCase(range.*field, value))
            found.push_back(range);
    return found;
}
}
