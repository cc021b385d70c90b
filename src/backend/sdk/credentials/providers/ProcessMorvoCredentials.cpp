#include "backend/sdk/credentials/providers/ProcessMorvoCredentials.h"

#include "backend/sdk/util/log/Logger.h"
#include "backend/sdk/util/text/JsonDocument.h"
#include "backend/sdk/util/text/Text.h"

namespace Morvo
{
namespace
{
void RequireVersion1(const JsonDocument& answer)
{
    const auto member = answer.find("Version");
    const std::string version = member == answer.end() || member->is_null() ? ""
                                : member->is_string()                       ? member->get<std::string>()
                                                                            : member->dump();
    if (version.empty())
        throw ProcessMorvoCredentialException("Missing required parameter - Version in JSON Payload");
    if (version != "1")
        throw ProcessMorvoCredentialException(fmt::format("Unsupported credential version: {0}", version));
}
}

ProcessMorvoCredentials::ProcessMorvoCredentials(std::string_view processCredentialInfo)
    : _processStartInfo{"sh", {"-c", std::string(Trim(processCredentialInfo))}}
{
    SetPreemptExpiryTime(std::chrono::minutes(5));
}

auto ProcessMorvoCredentials::GenerateNewCredentials() -> std::optional<CredentialsRefreshState>
{
    try
    {
        return StateOf(RunProcess(_processStartInfo));
    }
    catch (const ProcessMorvoCredentialException&)
    {
        throw;
    }
    catch (const FormatException&)
    {
        throw ProcessMorvoCredentialException(
            "The response back from the process credential provider returned back a malformed JSON document.",
            std::current_exception());
    }
    catch (const std::exception& failure)
    {
        Logger::GetLogger<ProcessMorvoCredentials>().DebugFormat("Process recorded exception - {0}",
                                                                 FailureText(failure));
        throw ProcessMorvoCredentialException(
            fmt::format("Morvo credential process terminated with {0}", FailureName(failure)),
            std::current_exception());
    }
}

auto ProcessMorvoCredentials::StateOf(const ProcessExecutionResult& result) const -> CredentialsRefreshState
{
    const Logger logger = Logger::GetLogger<ProcessMorvoCredentials>();
    logger.InfoFormat("Process ends with exitcode - {0}", result.exitCode);
    if (result.exitCode != 0)
    {
        const ProcessMorvoCredentialException failure(fmt::format(
            "Command returned non-zero exit value {0} with the error - {1}", result.exitCode, result.standardError));
        logger.DebugFormat("Process {0} recorded exception - {1}", _processStartInfo.fileName, FailureText(failure));
        throw failure;
    }
    const JsonDocument answer = ParseJsonDocument(result.standardOutput);
    RequireVersion1(answer);
    return {
        {TextMember(answer, "AccessKeyId"), TextMember(answer, "SecretAccessKey"), TextMember(answer, "SessionToken")},
        InstantMember(answer, "Expiration")};
}
}
