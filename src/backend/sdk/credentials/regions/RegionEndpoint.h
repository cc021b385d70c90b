#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Morvo
{
/// An area of data centres. There is one object for each name, and it lives as long as the process.
class RegionEndpoint
{
public:
    /// Where a service is in a region.
    struct Endpoint
    {
        std::string hostname;
        /// The region to sign with, where that is another.
        std::optional<std::string> authRegion = {};
        std::string signatureVersionOverride = {};
    };

    /// In any case. A name that nobody knows makes a region too; the first call decides its display name.
    static const RegionEndpoint& GetBySystemName(const std::string& systemName, const std::string& displayName = {});
    /// The region that this one is only another name of, else itself.
    static const RegionEndpoint& GetRegionEndpointOverride(const RegionEndpoint& region);
    static std::vector<const RegionEndpoint*> EnumerableAllRegions();

    const std::string systemName;
    const std::string displayName;

    std::string PartitionName() const;
    std::string PartitionDnsSuffix() const;
    Endpoint GetEndpointForService(const std::string& serviceName, bool dualStack = false) const;
    std::string ToString() const { return displayName + " (" + systemName + ")"; }

    static const RegionEndpoint& USEast1() { return GetBySystemName("us-east-1"); }
    static const RegionEndpoint& USEast1Regional() { return GetBySystemName("us-east-1-regional"); }
    static const RegionEndpoint& USEast2() { return GetBySystemName("us-east-2"); }
    static const RegionEndpoint& USWest1() { return GetBySystemName("us-west-1"); }
    static const RegionEndpoint& USWest2() { return GetBySystemName("us-west-2"); }
    static const RegionEndpoint& EUNorth1() { return GetBySystemName("eu-north-1"); }
    static const RegionEndpoint& EUWest1() { return GetBySystemName("eu-west-1"); }
    static const RegionEndpoint& EUWest2() { return GetBySystemName("eu-west-2"); }
    static const RegionEndpoint& EUWest3() { return GetBySystemName("eu-west-3"); }
    static const RegionEndpoint& EUCentral1() { return GetBySystemName("eu-central-1"); }
    static const RegionEndpoint& EUSouth1() { return GetBySystemName("eu-south-1"); }
    static const RegionEndpoint& APEast1() { return GetBySystemName("ap-east-1"); }
    static const RegionEndpoint& APNortheast1() { return GetBySystemName("ap-northeast-1"); }
    static const RegionEndpoint& APNortheast2() { return GetBySystemName("ap-northeast-2"); }
    static const RegionEndpoint& APNortheast3() { return GetBySystemName("ap-northeast-3"); }
    static const RegionEndpoint& APSouth1() { return GetBySystemName("ap-south-1"); }
    static const RegionEndpoint& APSoutheast1() { return GetBySystemName("ap-southeast-1"); }
    static const RegionEndpoint& APSoutheast2() { return GetBySystemName("ap-southeast-2"); }
    static const RegionEndpoint& SAEast1() { return GetBySystemName("sa-east-1"); }
    static const RegionEndpoint& USGovernmentEast1() { return GetBySystemName("us-gov-east-1"); }
    static const RegionEndpoint& USGovernmentWest1() { return GetBySystemName("us-gov-west-1"); }
    static const RegionEndpoint& CNNorth1() { return GetBySystemName("cn-north-1"); }
    static const RegionEndpoint& CNNorthWest1() { return GetBySystemName("cn-northwest-1"); }
    static const RegionEndpoint& CACentral1() { return GetBySystemName("ca-central-1"); }
    static const RegionEndpoint& MESouth1() { return GetBySystemName("me-south-1"); }
    static const RegionEndpoint& AFSouth1() { return GetBySystemName("af-south-1"); }

private:
    RegionEndpoint(std::string systemName, std::string displayName)
        : systemName(std::move(systemName)), displayName(std::move(displayName))
    {
    }
    RegionEndpoint(const RegionEndpoint&) = delete;
};
}
