#include "backend/sdk/credentials/metadata/InstanceProfileMorvoCredentials.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/metadata/ComputeInstanceMetadata.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
InstanceProfileMorvoCredentials::InstanceProfileMorvoCredentials(const ProxyConfig& proxy)
    : InstanceProfileMorvoCredentials(GetFirstRole(proxy), proxy)
{
}

InstanceProfileMorvoCredentials::InstanceProfileMorvoCredentials(std::string role, ProxyConfig proxy)
    : role(std::move(role)), _proxy(std::move(proxy))
{
    if (Trim(this->role).empty())
        throw ArgumentException("The argument 'role' must contain a valid role name.", "role");
    SetPreemptExpiryTime(std::chrono::minutes(15));
}

std::string InstanceProfileMorvoCredentials::RolesUri()
{
    return ComputeInstanceMetadata::MetadataRoot() + "/iam/security-credentials/";
}

std::string InstanceProfileMorvoCredentials::InfoUri()
{
    return ComputeInstanceMetadata::MetadataRoot() + "/iam/info";
}

std::vector<std::string> InstanceProfileMorvoCredentials::GetAvailableRoles(const ProxyConfig& proxy)
{
    CheckIsIMDSEnabled();
    std::string list;
    try
    {
        list = GetContents(RolesUri(), proxy,
                           ComputeInstanceMetadata::TokenHeader(ComputeInstanceMetadata::FetchApiToken()));
    }
    catch (const std::exception& failure)
    {
        ComputeInstanceMetadata::NoteUnauthorized(failure);
        throw;
    }

    constexpr std::string_view separator = "<br/>";
    std::vector<std::string> roles;
    for (std::size_t start = 0, end; start < list.size(); start = end + separator.size())
    {
        end = std::min(list.find(separator, start), list.size());
        if (const auto name = Trim(std::string_view(list).substr(start, end - start)); !name.empty())
            roles.emplace_back(name);
    }
    return roles;
}

std::string InstanceProfileMorvoCredentials::GetFirstRole(const ProxyConfig& proxy)
{
    const auto roles = GetAvailableRoles(proxy);
    if (roles.empty())
        throw InvalidOperationException("No roles found");
    return roles.front();
}

auto InstanceProfileMorvoCredentials::GenerateNewCredentials() -> std::optional<CredentialsRefreshState>
{
    const HttpHeaders token = ComputeInstanceMetadata::TokenHeader(ComputeInstanceMetadata::FetchApiToken());
    for (int attempt = 1; attempt == 1 || !_currentRefreshState; ++attempt)
        try
        {
            _currentRefreshState = GetRefreshState(token);
        }
        catch (const std::exception& failure)
        {
            if (ComputeInstanceMetadata::NoteUnauthorized(failure) || attempt == 2)
                throw;
            Logger::GetLogger<InstanceProfileMorvoCredentials>().InfoFormat(
                "Error getting credentials from Instance Profile service: {0}", FailureText(failure));
        }

    constexpr std::chrono::hours refreshAttemptPeriod(1);
    CredentialsRefreshState early = *_currentRefreshState;
    early.expiration = std::min(early.expiration, CorrectedUtcNow() + refreshAttemptPeriod + PreemptExpiryTime());
    return early;
}

auto InstanceProfileMorvoCredentials::GetRefreshState(const HttpHeaders& token) const -> CredentialsRefreshState
{
    CheckIsIMDSEnabled();
    const auto info = SecurityInfo::Parse(GetContents(InfoUri(), _proxy, token));
    if (!info.message.empty())
        throw MorvoServiceException(fmt::format(R"(Unable to retrieve credentials. Message = "{0}".)", info.message));
    return StateOf(SecurityCredentials::Parse(GetContents(CurrentRoleUri(), _proxy, token)));
}
}
