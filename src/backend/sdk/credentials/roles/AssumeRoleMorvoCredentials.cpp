/*
 * Gets temporary keys for a role by asking the token service with the source credentials.
 * GenerateNewCredentials creates a client, makes the request and returns the keys beside their
 * expiration as the new refresh state.
 */
#include "backend/sdk/credentials/roles/AssumeRoleMorvoCredentials.h"

#include "backend/sdk/util/log/Logger.h"

namespace Morvo
{
AssumeRoleMorvoCredentials::AssumeRoleMorvoCredentials(std::shared_ptr<MorvoCredentials> sourceCredentials,
                                                       std::string roleArn, std::string roleSessionName,
                                                       AssumeRoleMorvoCredentialsOptions options)
    : sourceCredentials(std::move(sourceCredentials)), roleArn(std::move(roleArn)),
      roleSessionName(std::move(roleSessionName)), options(std::move(options))
{
    SetPreemptExpiryTime(std::chrono::minutes(5));
}

auto AssumeRoleMorvoCredentials::GenerateNewCredentials() -> std::optional<CredentialsRefreshState>
{
    // The options are read at this moment, so a changed proxy or policy counts from the next
    // request and not for keys handed out before.
    const auto client = TokenService::CreateClient<ICoreMorvoTokenService>(sourceCredentials, options.proxySettings);
    const auto keys = client->CredentialsFromAssumeRoleAuthentication(roleArn, roleSessionName, options);
    Logger::GetLogger<AssumeRoleMorvoCredentials>().InfoFormat(
        "New credentials created for assume role that expire at {0}", FormatISO8601Exactly(keys.expiration));
    return CredentialsRefreshState{keys, keys.expiration};
}
}
