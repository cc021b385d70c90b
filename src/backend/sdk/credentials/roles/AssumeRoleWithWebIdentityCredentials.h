#pragma once

#include "backend/sdk/credentials/RefreshingMorvoCredentials.h"
#include "backend/sdk/credentials/roles/TokenService.h"

namespace Morvo
{
/// The temporary keys of a role, asked for with a token that somebody else keeps fresh in a file.
class AssumeRoleWithWebIdentityCredentials : public RefreshingMorvoCredentials
{
public:
    /// Without a session name it has the one of the process.
    AssumeRoleWithWebIdentityCredentials(std::string webIdentityTokenFile, std::string roleArn,
                                         std::string roleSessionName,
                                         AssumeRoleWithWebIdentityCredentialsOptions options = {});

    static std::shared_ptr<AssumeRoleWithWebIdentityCredentials> FromEnvironmentVariables();

    const std::string webIdentityTokenFile;
    const std::string roleArn;
    const std::string roleSessionName;

protected:
    virtual std::shared_ptr<ICoreMorvoTokenService_WebIdentity> CreateClient() const;

private:
    std::optional<CredentialsRefreshState> GenerateNewCredentials() override;
    std::string ReadToken() const;

    const AssumeRoleWithWebIdentityCredentialsOptions _options;
};
}
