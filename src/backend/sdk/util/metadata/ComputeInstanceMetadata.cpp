#include "backend/sdk/util/metadata/ComputeInstanceMetadata.h"

#include "backend/sdk/credentials/regions/RegionEndpoint.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/http/HttpOneShot.h"
#include "backend/sdk/util/text/JsonDocument.h"

#include <atomic>

namespace Morvo
{
namespace
{
constexpr char interfacesPath[] = "/network/interfaces/macs/";

std::atomic<bool> useNullToken = false;
std::mutex metadataLock;
ProxyConfig metadataProxy;
std::map<std::string, std::string> metadataByAddress;

Logger MetadataLogger()
{
    return Logger::GetLogger<ComputeInstanceMetadata>();
}

OneShotOptions MetadataOptions(HttpHeaders headers)
{
    std::scoped_lock guard(metadataLock);
    return {std::chrono::seconds(5), metadataProxy, std::move(headers)};
}

std::string MetadataAddress(const std::string& path)
{
    const bool isWhole = path.starts_with(MorvoConfigs::Snapshot()->computeMetadataEndpoint + "/");
    return isWhole ? path : ComputeInstanceMetadata::MetadataRoot() + path;
}

void PauseExponentially(int retry, std::stop_token stop)
{
    constexpr std::chrono::milliseconds minPause(250);
    Sleep(minPause * (1 << std::clamp(retry, 0, 10)), std::move(stop));
}

template<class Record>
Record ParseOrFailed(const std::string& json)
{
    try
    {
        return Record::Parse(json);
    }
    catch (const FormatException& failure)
    {
        constexpr char complaint[] = "Could not parse response from metadata service.";
        MetadataLogger().Error(failure, "{}", complaint);
        return {{"Failed", complaint}};
    }
}
}

std::optional<int> DetermineHttpStatusCode(const std::exception& failure)
{
    const auto* request = FindFailure<HttpRequestException>(failure);
    return request && request->statusCode != 0 ? std::optional(request->statusCode) : std::nullopt;
}

std::optional<std::string> NetworkInterfaceMetadata::GetData(const std::string& item) const
{
    return ComputeInstanceMetadata::GetData(interfacesPath + macAddress + "/" + item);
}

std::optional<std::vector<std::string>> NetworkInterfaceMetadata::GetItems(const std::string& item) const
{
    return ComputeInstanceMetadata::GetItems(interfacesPath + macAddress + "/" + item);
}

bool ComputeInstanceMetadata::IsIMDSEnabled()
{
    return !EqualsIgnoringCase(GetEnvironmentVariable("Morvo_COMPUTE_METADATA_DISABLED").value_or(""), "true");
}

void ComputeInstanceMetadata::SetProxy(ProxyConfig proxy)
{
    std::scoped_lock guard(metadataLock);
    metadataProxy = std::move(proxy);
}

std::string ComputeInstanceMetadata::Latest()
{
    return MorvoConfigs::Snapshot()->computeMetadataEndpoint + "/latest";
}

auto ComputeInstanceMetadata::FetchApiToken(int tries, std::stop_token stop) -> Text
{
    HttpHeaders sixHours;
    sixHours.Set("x-morvo-compute-metadata-token-ttl-seconds", "21600");
    for (int attempt = 1; attempt <= tries && IsIMDSEnabled() && !useNullToken; ++attempt)
        try
        {
            return std::string(
                Trim(ExecuteHttpRequest(Latest() + "/api/token", "PUT", {}, MetadataOptions(sixHours), stop)));
        }
        catch (const HttpRequestException& failure)
        {
            const auto status = DetermineHttpStatusCode(failure);
            if (status == 404 || status == 405 || status == 403)
                useNullToken = true;
            else if (attempt < tries)
                PauseExponentially(attempt - 1, stop);
            else if (status == 400)
            {
                MetadataLogger().Error(failure,
                                       "Unable to contact Compute Metadata service to obtain a metadata token.");
                throw;
            }
            else
            {
                MetadataLogger().Error(failure, "Unable to contact Compute Metadata service to obtain a metadata "
                                                "token. Attempting to access IMDS without a token.");
                if (!status)
                    useNullToken = true;
            }
        }
    return {};
}

void ComputeInstanceMetadata::ClearTokenFlag()
{
    useNullToken = false;
}

HttpHeaders ComputeInstanceMetadata::TokenHeader(const Text& token)
{
    HttpHeaders headers;
    if (token && !token->empty())
        headers.Set("x-morvo-compute-metadata-token", *token);
    return headers;
}

bool ComputeInstanceMetadata::NoteUnauthorized(const std::exception& failure)
{
    if (DetermineHttpStatusCode(failure) != 401)
        return false;
    ClearTokenFlag();
    MetadataLogger().Error(failure, "Compute Metadata service returned unauthorized for token based secure data flow.");
    return true;
}

auto ComputeInstanceMetadata::GetData(const std::string& path, int tries, std::stop_token stop) -> Text
{
    const OneShotOptions options = MetadataOptions(TokenHeader(FetchApiToken(defaultRetries, stop)));
    for (; IsIMDSEnabled(); --tries)
        try
        {
            return ExecuteHttpRequest(MetadataAddress(path), "GET", {}, options, stop);
        }
        catch (const HttpRequestException& failure)
        {
            if (failure.statusCode == 404)
                break;
            if (NoteUnauthorized(failure))
                throw;
            if (tries <= 1)
            {
                MetadataLogger().Error(failure, "Unable to contact Compute Metadata service.");
                break;
            }
            PauseExponentially(defaultRetries - tries, stop);
        }
    return {};
}

auto ComputeInstanceMetadata::GetItems(const std::string& path, int tries, std::stop_token stop) -> Lines
{
    const Text text = GetData(path, tries, stop);
    if (!text)
        return {};
    std::vector<std::string> lines = Split(*text, '\n');
    if (!lines.empty() && lines.back().empty())
        lines.pop_back();
    for (std::string& line : lines)
        line = std::string(Trim(line));
    return lines;
}

auto ComputeInstanceMetadata::FetchData(const std::string& path, bool force) -> Text
{
    const std::string address = MetadataAddress(path);
    if (std::scoped_lock guard(metadataLock); !force && metadataByAddress.contains(address))
        return metadataByAddress.at(address);
    try
    {
        const Text text = GetData(path);
        if (std::scoped_lock guard(metadataLock); text)
            metadataByAddress[address] = *text;
        return text;
    }
    catch (const std::exception&)
    {
        return {};
    }
}

const RegionEndpoint* ComputeInstanceMetadata::Region()
{
    const std::string document = IdentityDocument().value_or("");
    try
    {
        const std::string name = document.empty() ? "" : TextMember(ParseJsonObject(document), "region");
        return name.empty() ? nullptr : &RegionEndpoint::GetBySystemName(name);
    }
    catch (const FormatException& failure)
    {
        MetadataLogger().Error(failure, "Error attempting to read region from instance metadata identity document");
        return nullptr;
    }
}

auto ComputeInstanceMetadata::RoleSecurityCredentials(std::stop_token stop)
    -> std::optional<std::vector<std::pair<std::string, RoleSecurityCredentialMetadata>>>
{
    const Lines roles = GetItems("/iam/security-credentials", defaultRetries, stop);
    if (!roles)
        return {};
    std::vector<std::pair<std::string, RoleSecurityCredentialMetadata>> records;
    for (const std::string& role : *roles)
    {
        const Text json = GetData("/iam/security-credentials/" + role, defaultRetries, stop);
        records.emplace_back(role, ParseOrFailed<RoleSecurityCredentialMetadata>(json.value_or("")));
    }
    return records;
}

std::optional<RoleInstanceProfileMetadata> ComputeInstanceMetadata::RoleInstanceProfileInfo()
{
    const Text json = GetData("/iam/info");
    return json ? std::optional(ParseOrFailed<RoleInstanceProfileMetadata>(*json)) : std::nullopt;
}

auto ComputeInstanceMetadata::BlockDeviceMapping() -> std::optional<std::map<std::string, Text>>
{
    const Lines devices = GetItems("/block-device-mapping");
    if (!devices)
        return {};
    std::map<std::string, Text> mapping;
    for (const std::string& device : *devices)
        mapping[device] = GetData("/block-device-mapping/" + device);
    return mapping;
}

std::optional<std::vector<NetworkInterfaceMetadata>> ComputeInstanceMetadata::NetworkInterfaces()
{
    const Lines addresses = GetItems(interfacesPath);
    if (!addresses)
        return {};
    std::vector<NetworkInterfaceMetadata> interfaces;
    for (const std::string& address : *addresses)
        interfaces.push_back({address.substr(0, address.find('/'))});
    return interfaces;
}
}
