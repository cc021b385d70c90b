#pragma once

#include "backend/sdk/credentials/RefreshingMorvoCredentials.h"
#include "backend/sdk/credentials/roles/TokenService.h"

namespace Morvo
{
/// The temporary keys of a role, asked for with other credentials.
class AssumeRoleMorvoCredentials : public RefreshingMorvoCredentials
{
public:
    AssumeRoleMorvoCredentials(std::shared_ptr<MorvoCredentials> sourceCredentials, std::string roleArn,
                               std::string roleSessionName, AssumeRoleMorvoCredentialsOptions options = {});

    const std::shared_ptr<MorvoCredentials> sourceCredentials;
    const std::string roleArn;
    const std::string roleSessionName;
    /// Change them only while nobody asks for keys.
    AssumeRoleMorvoCredentialsOptions options;

private:
    std::optional<CredentialsRefreshState> GenerateNewCredentials() override;
};
}
