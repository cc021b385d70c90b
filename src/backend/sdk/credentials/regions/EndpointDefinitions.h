#pragma once

#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/util/text/Text.h"

#include <map>
#include <memory>

namespace Morvo
{
/// Which regions there are, and where a service is in each. MorvoConfigs::endpointDefinition may name a file that
/// takes the place of the built-in ones:
///
///     { "partitions": [ { "name": "test", "dnsSuffix": "example.test", "regionPattern": "^lab-\\d+$",
///         "regions": { "lab-1": "The lab" },
///         "services": { "ids": { "hostname": "ids.{dnsSuffix}", "authRegion": "lab-1", "signatureVersion": "2" } } } ]
///         }
struct EndpointDefinitions
{
    using DisplayNames = std::map<std::string, std::string, LessIgnoringCase>;

    struct Partition
    {
        std::string name;
        /// Empty: the base domain of the settings.
        std::string dnsSuffix;
        /// What the names of its regions look like, also of those that aren't listed.
        std::string regionPattern;
        DisplayNames regions;
        /// Those that aren't simply at "{service}.{region}.{dnsSuffix}".
        std::map<std::string, RegionEndpoint::Endpoint> services = {};

        std::string DnsSuffix() const;
        /// The last part of a host's name that fits the pattern; empty when none does.
        std::string FindRegionName(const std::string& host) const;
        RegionEndpoint::Endpoint EndpointOf(const std::string& service, const std::string& region,
                                            bool dualStack) const;
    };

    /// At least one.
    std::vector<Partition> partitions;

    /// Throws MorvoClientException when the file can't be used.
    static std::shared_ptr<const EndpointDefinitions> Current();
    static const DisplayNames& BuiltInRegions();

    bool Knows(std::string_view region) const;
    std::string DisplayNameOf(const std::string& region) const;
    /// The one that lists it, else one whose pattern fits, else the first.
    const Partition& PartitionOf(const std::string& region) const;
};
}
