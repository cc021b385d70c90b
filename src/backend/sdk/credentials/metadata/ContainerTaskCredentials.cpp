/*
 * Fetches a container's keys from the configured endpoint, at a path that the environment gives.
 * Server and path are read once, at construction; each refresh checks the path, then fetches and
 * parses with a few retries.
 */
#include "backend/sdk/credentials/metadata/ContainerTaskCredentials.h"

#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/threads/JitteredDelay.h"

namespace Morvo
{
bool ContainerTaskCredentials::IsConfigured()
{
    // A variable that is set but empty counts as not set.
    return !GetEnvironmentVariable(pathVariable).value_or("").empty();
}

ContainerTaskCredentials::ContainerTaskCredentials(ProxyConfig proxy)
    : _server(MorvoConfigs::Snapshot()->containerCredentialsEndpoint),
      _uri(GetEnvironmentVariable(pathVariable).value_or("")), _proxy(std::move(proxy))
{
}

auto ContainerTaskCredentials::GenerateNewCredentials() -> std::optional<CredentialsRefreshState>
{
    // Anything else would go on with the server's name, and make another host of it.
    if (!_uri.starts_with('/'))
        throw MorvoClientException(fmt::format("The environment variable {} must begin with \"/\".", pathVariable));
    return StateOf(Fetch());
}

auto ContainerTaskCredentials::Fetch() const -> SecurityCredentials
{
    constexpr int attempts = 5;
    JitteredDelay delay(std::chrono::milliseconds(200), std::chrono::milliseconds(50));
    // At most five attempts, with four waits between them.
    for (int attempt = 1;; ++attempt)
        try
        {
            // Parsing is inside the try, so a Parse that throws leads to another fetch as well.
            return SecurityCredentials::Parse(GetContents(_server + _uri, _proxy));
        }
        catch (const std::exception& failure)
        {
            // The last failure is passed on both in the message and as the inner exception.
            if (attempt == attempts)
                throw MorvoServiceException(
                    fmt::format(R"(Unable to retrieve credentials. Message = "{0}".)", failure.what()),
                    std::current_exception());
            Sleep(delay.Next());
        }
}
}
