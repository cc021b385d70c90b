#include "backend/sdk/credentials/providers/EnvironmentVariablesMorvoCredentials.h"

#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/system/Environment.h"

namespace Morvo
{
std::optional<ImmutableCredentials> EnvironmentVariablesMorvoCredentials::GetCredentials()
{
    constexpr auto accessKeyName = "Morvo_ACCESS_KEY_ID", secretKeyName = "Morvo_SECRET_ACCESS_KEY",
                   legacySecretKeyName = "Morvo_SECRET_KEY", tokenName = "Morvo_SESSION_TOKEN";
    const auto read = [](const char* name) { return GetEnvironmentVariable(name).value_or(""); };
    const Logger logger = Logger::GetLogger<EnvironmentVariablesMorvoCredentials>();

    const std::string accessKey = read(accessKeyName);
    const bool isLegacy = read(secretKeyName).empty();
    const std::string secretKey = read(isLegacy ? legacySecretKeyName : secretKeyName);
    if (isLegacy && !secretKey.empty())
        logger.InfoFormat("Morvo secret key found using legacy and non-standard environment variable '{0}', consider "
                          "updating to the cross-SDK standard variable '{1}'.",
                          legacySecretKeyName, secretKeyName);
    if (accessKey.empty() || secretKey.empty())
        throw InvalidOperationException(
            fmt::format("The environment variables {0}/{1}/{2} were not set with Morvo credentials.", accessKeyName,
                        secretKeyName, tokenName));
    logger.InfoFormat("Credentials found using environment variables.");
    return ImmutableCredentials(accessKey, secretKey, read(tokenName));
}
}
