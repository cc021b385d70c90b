#pragma once

#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/util/metadata/MetadataRecords.h"

#include <map>

namespace Morvo
{
class RegionEndpoint;

/// The status of the answer behind a failure or one of its inner ones; none when no answer came.
std::optional<int> DetermineHttpStatusCode(const std::exception& failure);

struct NetworkInterfaceMetadata
{
    std::string macAddress;

    /// One of the interface's own items, "local-ipv4s" for one.
    std::optional<std::string> GetData(const std::string& item) const;
    std::optional<std::vector<std::string>> GetItems(const std::string& item) const;
};

/// What a virtual machine's host tells about it. Any thread may ask, and is blocked: without such a service for up to
/// half a minute. None means that the item is missing, or that the service is switched off or can't be reached; only a
/// refused token (401) and a refused request for one (400) are thrown.
class ComputeInstanceMetadata
{
public:
    using Text = std::optional<std::string>;
    using Lines = std::optional<std::vector<std::string>>;

    static constexpr int defaultRetries = 3;

    /// Unless the variable Morvo_COMPUTE_METADATA_DISABLED is "true".
    static bool IsIMDSEnabled();
    static void SetProxy(ProxyConfig proxy);

    static std::string MetadataRoot() { return Latest() + "/meta-data"; }
    static std::string UserDataRoot() { return Latest() + "/user-data"; }
    static std::string DynamicDataRoot() { return Latest() + "/dynamic"; }

    /// A service that has no tokens isn't asked again until ClearTokenFlag.
    static Text FetchApiToken(int tries = defaultRetries, std::stop_token stop = {});
    static void ClearTokenFlag();
    static HttpHeaders TokenHeader(const Text& token);
    /// Whether the service has refused the token. If so, this is logged, and the next request gets a new one.
    static bool NoteUnauthorized(const std::exception& failure);

    // A path is below the metadata root, unless it begins with the service's own address.
    static Text GetData(const std::string& path, int tries = defaultRetries, std::stop_token stop = {});
    static Lines GetItems(const std::string& path, int tries = defaultRetries, std::stop_token stop = {});
    /// Remembers what it has got, and never throws.
    static Text FetchData(const std::string& path, bool force = false);

    static const RegionEndpoint* Region();
    /// By role, in the service's order. A record that can't be read has the code "Failed".
    static std::optional<std::vector<std::pair<std::string, RoleSecurityCredentialMetadata>>>
    RoleSecurityCredentials(std::stop_token stop = {});
    static std::optional<RoleInstanceProfileMetadata> RoleInstanceProfileInfo();
    static std::optional<std::map<std::string, Text>> BlockDeviceMapping();
    static std::optional<std::vector<NetworkInterfaceMetadata>> NetworkInterfaces();

    static Text AmiId() { return FetchData("/ami-id"); }
    static Text AmiLaunchIndex() { return FetchData("/ami-launch-index"); }
    static Text AmiManifestPath() { return FetchData("/ami-manifest-path"); }
    static Text Hostname() { return FetchData("/hostname"); }
    static Text InstanceAction() { return FetchData("/instance-action"); }
    static Text InstanceId() { return FetchData("/instance-id"); }
    static Text InstanceType() { return FetchData("/instance-type"); }
    static Text LocalHostname() { return FetchData("/local-hostname"); }
    static Text MacAddress() { return FetchData("/mac"); }
    static Text PrivateIpAddress() { return FetchData("/local-ipv4"); }
    static Text AvailabilityZone() { return FetchData("/placement/availability-zone"); }
    static Text PublicKey() { return FetchData("/public-keys/0/openssh-key"); }
    static Text RamdiskId() { return FetchData("/ramdisk-id"); }
    static Text ReservationId() { return FetchData("/reservation-id"); }

    static Text KernelId() { return GetData("/kernel-id"); }
    static Text UserData() { return GetData(UserDataRoot()); }
    static Text IdentityDocument() { return GetData(DynamicDataRoot() + "/instance-identity/document"); }
    static Text IdentitySignature() { return GetData(DynamicDataRoot() + "/instance-identity/signature"); }
    static Text IdentityPkcs7() { return GetData(DynamicDataRoot() + "/instance-identity/pkcs7"); }
    static Text InstanceMonitoring() { return GetData(DynamicDataRoot() + "/fws/instance-monitoring"); }

    static Lines AncestorAmiIds() { return GetItems("/ancestor-ami-ids"); }
    static Lines ProductCodes() { return GetItems("/product-codes"); }
    static Lines SecurityGroups() { return GetItems("/security-groups"); }

private:
    static std::string Latest();
};
}
