#include "backend/sdk/credentials/regions/EndpointDefinitions.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/system/UserFiles.h"
#include "backend/sdk/util/text/JsonDocument.h"

#include <regex>

namespace Morvo
{
namespace
{
std::regex UnanchoredPattern(std::string_view pattern)
{
    pattern.remove_prefix(pattern.starts_with('^'));
    pattern.remove_suffix(pattern.ends_with('$'));
    return std::regex(std::string(pattern), std::regex::icase);
}

EndpointDefinitions::Partition ReadPartition(const JsonDocument& json)
{
    EndpointDefinitions::Partition partition{
        TextMember(json, "name"), TextMember(json, "dnsSuffix"), TextMember(json, "regionPattern"), {}};
    UnanchoredPattern(partition.regionPattern); // a bad one fails now
    for (const auto& region : json.at("regions").items())
        partition.regions[region.key()] = region.value();
    const JsonDocument services = json.value("services", JsonDocument::object());
    for (const auto& service : services.items())
    {
        RegionEndpoint::Endpoint& endpoint = partition.services[service.key()];
        endpoint.hostname = TextMember(service.value(), "hostname");
        endpoint.signatureVersionOverride = TextMember(service.value(), "signatureVersion");
        if (service.value().contains("authRegion"))
            endpoint.authRegion = TextMember(service.value(), "authRegion");
    }
    return partition;
}

EndpointDefinitions LoadDefinitions(const std::string& file)
{
    if (file.empty())
        return {
            {{"morvo", "", R"(^(us|eu|ap|sa|ca|me|af|cn)-(gov-)?[a-z]+-\d+$)", EndpointDefinitions::BuiltInRegions()}}};
    try
    {
        EndpointDefinitions definitions;
        const JsonDocument document = ParseJsonObject(ReadUserFile(file).value_or(""));
        for (const JsonDocument& partition : document.at("partitions"))
            definitions.partitions.push_back(ReadPartition(partition));
        if (definitions.partitions.empty())
            throw FormatException("There is no partition.");
        return definitions;
    }
    catch (const std::exception&)
    {
        throw MorvoClientException("The endpoint definitions in " + file + " can't be read.", std::current_exception());
    }
}
}

std::shared_ptr<const EndpointDefinitions> EndpointDefinitions::Current()
{
    static std::mutex lock;
    static std::map<std::string, std::shared_ptr<const EndpointDefinitions>> byFile;
    const std::string file = MorvoConfigs::Snapshot()->endpointDefinition;
    std::scoped_lock guard(lock);
    auto& definitions = byFile[file];
    if (!definitions)
        definitions = std::make_shared<EndpointDefinitions>(LoadDefinitions(file));
    return definitions;
}

const EndpointDefinitions::DisplayNames& EndpointDefinitions::BuiltInRegions()
{
    static const DisplayNames regions = {
        {"us-east-1", "US East (Virginia)"},
        {"us-east-1-regional", "US East (Virginia) regional"},
        {"us-east-2", "US East (Ohio)"},
        {"us-west-1", "US West (N. California)"},
        {"us-west-2", "US West (Oregon)"},
        {"eu-north-1", "EU North (Stockholm)"},
        {"eu-west-1", "EU West (Ireland)"},
        {"eu-west-2", "EU West (London)"},
        {"eu-west-3", "EU West (Paris)"},
        {"eu-central-1", "EU Central (Frankfurt)"},
        {"eu-south-1", "Europe (Milan)"},
        {"ap-east-1", "Asia Pacific (Hong Kong)"},
        {"ap-northeast-1", "Asia Pacific (Tokyo)"},
        {"ap-northeast-2", "Asia Pacific (Seoul)"},
        {"ap-northeast-3", "Asia Pacific (Osaka-Local)"},
        {"ap-south-1", "Asia Pacific (Mumbai)"},
        {"ap-southeast-1", "Asia Pacific (Singapore)"},
        {"ap-southeast-2", "Asia Pacific (Sydney)"},
        {"sa-east-1", "South America (Sao Paulo)"},
        {"us-gov-east-1", "US Government East (Virginia)"},
        {"us-gov-west-1", "US Government West (Oregon)"},
        {"cn-north-1", "China (Beijing)"},
        {"cn-northwest-1", "China (Ningxia)"},
        {"ca-central-1", "Canada (Central)"},
        {"me-south-1", "Middle East (Bahrain)"},
        {"af-south-1", "Africa (Cape Town)"},
    };
    return regions;
}

bool EndpointDefinitions::Knows(std::string_view region) const
{
    return std::ranges::any_of(partitions, [&](const Partition& each) { return each.regions.contains(region); });
}

std::string EndpointDefinitions::DisplayNameOf(const std::string& region) const
{
    return Knows(region) ? PartitionOf(region).regions.at(region) : "Unknown";
}

const EndpointDefinitions::Partition& EndpointDefinitions::PartitionOf(const std::string& region) const
{
    for (const Partition& partition : partitions)
        if (partition.regions.contains(region))
            return partition;
    for (const Partition& partition : partitions)
        if (partition.FindRegionName(region) == region)
            return partition;
    return partitions.front();
}

std::string EndpointDefinitions::Partition::DnsSuffix() const
{
    const std::string domain = dnsSuffix.empty() ? MorvoConfigs::Snapshot()->baseDomain : dnsSuffix;
    return domain.substr(domain.starts_with('.'));
}

std::string EndpointDefinitions::Partition::FindRegionName(const std::string& host) const
{
    constexpr std::size_t longestHost = 260; // and a pattern's search recurses once for each character
    if (host.size() > longestHost)
        return {};
    const std::regex pattern = UnanchoredPattern(regionPattern);
    std::string last;
    for (std::sregex_iterator match(host.begin(), host.end(), pattern), end; match != end; ++match)
        last = match->str();
    return last;
}

RegionEndpoint::Endpoint EndpointDefinitions::Partition::EndpointOf(const std::string& service,
                                                                    const std::string& region, bool dualStack) const
{
    // The name may come from a file or an answer, and must not lead to another host.
    if (region.empty() || ToLower(region).find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789-") != region.npos)
        throw MorvoClientException("'" + region + "' is no name of a region.");
    auto endpoint = services.contains(service) ? services.at(service) : RegionEndpoint::Endpoint{};
    if (endpoint.hostname.empty())
        endpoint.hostname = dualStack ? "{service}.dualstack.{region}.{dnsSuffix}" : "{service}.{region}.{dnsSuffix}";
    endpoint.hostname = fmt::format(fmt::runtime(endpoint.hostname), fmt::arg("service", service),
                                    fmt::arg("region", region), fmt::arg("dnsSuffix", DnsSuffix()));
    return endpoint;
}
}
