/*
 * Gets temporary keys for a role with a token read from a file instead of with other keys. The
 * constructor checks the path, role and session name, so a bad setting fails there and not at the
 * first request. GenerateNewCredentials then reads the token, has CreateClient make a client and
 * returns the keys with their expiration. ReadToken waits and tries again when the file can't be
 * read.
 */
#include "backend/sdk/credentials/roles/AssumeRoleWithWebIdentityCredentials.h"

#include "backend/sdk/runtime/retry/RetryPolicies.h"
#include "backend/sdk/util/CryptoUtil.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/system/Environment.h"
#include "backend/sdk/util/system/Paths.h"
#include "backend/sdk/util/system/UserFiles.h"
#include "backend/sdk/util/text/Text.h"

#include <regex>

namespace Morvo
{
namespace
{
// The static is set on the first call and kept until the process ends, so all instances made
// without a session name share one.
const std::string& SessionNameOfProcess()
{
    static const std::string name = NewUuid();
    return name;
}
}

AssumeRoleWithWebIdentityCredentials::AssumeRoleWithWebIdentityCredentials(
    std::string tokenFile, std::string role, std::string sessionName,
    AssumeRoleWithWebIdentityCredentialsOptions options)
    : webIdentityTokenFile(std::move(tokenFile)), roleArn(std::move(role)),
      roleSessionName(sessionName.empty() ? SessionNameOfProcess() : sessionName), _options(std::move(options))
{
    constexpr char notAbsolute[] = "The webIdentityTokenFile must be an absolute path.";
    constexpr char namePattern[] = R"(^[\w+=,.@-]{2,64}$)";
    static const std::regex validName(namePattern);
    if (webIdentityTokenFile.empty())
        throw ArgumentNullException("webIdentityTokenFile", notAbsolute);
    if (!IsAbsolutePath(webIdentityTokenFile))
        throw ArgumentException(notAbsolute, "webIdentityTokenFile");
    if (roleArn.empty())
        throw ArgumentNullException("roleArn", "The role ARN must be specified.");
    // The whole name must match: 2 to 64 characters from the set. "ci" passes, while "c" is too
    // short and "my job" fails for its space.
    if (!std::regex_match(roleSessionName, validName))
        throw ArgumentOutOfRangeException("roleSessionName",
                                          fmt::format("The value must match the regex pattern @\"{0}\".", namePattern));
    SetPreemptExpiryTime(std::chrono::minutes(5));
}

// An unset variable reads as an empty string. For the token file or the role the constructor then
// throws; for the session name it takes that of the process.
std::shared_ptr<AssumeRoleWithWebIdentityCredentials> AssumeRoleWithWebIdentityCredentials::FromEnvironmentVariables()
{
    const auto read = [](const char* name) { return GetEnvironmentVariable(name).value_or(""); };
    return std::make_shared<AssumeRoleWithWebIdentityCredentials>(
        read("Morvo_WEB_IDENTITY_TOKEN_FILE"), read("Morvo_ROLE_ARN"), read("Morvo_ROLE_SESSION_NAME"));
}

// The client gets anonymous credentials because the token itself proves who asks. A derived class
// can override this to supply another client.
std::shared_ptr<ICoreMorvoTokenService_WebIdentity> AssumeRoleWithWebIdentityCredentials::CreateClient() const
{
    return TokenService::CreateClient<ICoreMorvoTokenService_WebIdentity>(std::make_shared<AnonymousMorvoCredentials>(),
                                                                          _options.proxySettings);
}

auto AssumeRoleWithWebIdentityCredentials::GenerateNewCredentials() -> std::optional<CredentialsRefreshState>
{
    // The token is read anew for each request, since the file may hold a newer one by now.
    const std::string token = ReadToken();
    const auto keys = CreateClient()->CredentialsFromAssumeRoleWithWebIdentityAuthentication(token, roleArn,
                                                                                             roleSessionName, _options);
    Logger::GetLogger<AssumeRoleWithWebIdentityCredentials>().InfoFormat(
        "New credentials created using assume role with web identity that expire at {0}",
        FormatISO8601Exactly(keys.expiration));
    return CredentialsRefreshState{keys, keys.expiration};
}

std::string AssumeRoleWithWebIdentityCredentials::ReadToken() const
{
    constexpr int lastRetry = 3; // its keeper may be replacing the file just now
    for (int retry = 0;; ++retry)
        try
        {
            if (const auto text = ReadUserFile(webIdentityTokenFile))
                return std::string(Trim(*text));
            // Thrown into the handler below, so a missing file is retried just like one that can't
            // be read.
            throw IOException("There is no file " + webIdentityTokenFile);
        }
        catch (const IOException&)
        {
            // Retries 0 to 3 make four reads with three waits between them. The fourth failure
            // throws, with the last IOException as its cause; exceptions of other kinds leave at
            // once.
            if (retry == lastRetry)
            {
                Logger::GetLogger<AssumeRoleWithWebIdentityCredentials>().DebugFormat(
                    "A token could not be loaded from the WebIdentityTokenFile at {}.", webIdentityTokenFile);
                throw InvalidOperationException("A token could not be loaded from the WebIdentityTokenFile.",
                                                std::current_exception());
            }
            Sleep(DefaultRetryPolicy::CalculateRetryDelay(retry, 1000));
        }
}
}
