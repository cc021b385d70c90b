/*
 * Builds and checks the settings of one service client. The constructor copies the shared
 * MorvoConfigs of that moment, and the retry getters let the client's own value win over the
 * environment and the defaults. The environment is read once, on first need; a variable that is
 * missing or can't be parsed counts as unset.
 */
#include "backend/sdk/ClientConfig.h"

#include "backend/sdk/CallThreads.h"
#include "backend/sdk/Failures.h"
#include "backend/sdk/SdkLog.h"
#include "engine/core/Task.h"

#include <boost/algorithm/string/predicate.hpp>
#include <charconv>
#include <cstdlib>

namespace
{
const RetryEnvironment& Environment()
{
    // C++ runs this initializer once, even when several threads arrive together. Later changes to
    // the environment go unnoticed.
    static const RetryEnvironment environment = RetryEnvironment::Read();
    return environment;
}

std::optional<int> ParseNumber(std::string_view text)
{
    int number = 0;
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number that fits an int: "5" gives 5, while "5x", " 5" and "+5"
    // give none.
    return failure == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::optional<RequestRetryMode> ParseMode(std::string_view text)
{
    static constexpr std::string_view names[] = {"Legacy", "Standard", "Adaptive"};
    // The index doubles as the enum value, so the names must stay in the order in which
    // RequestRetryMode declares them. Case is ignored: "adaptive" matches index 2, Adaptive.
    for (int mode = 0; mode < 3; ++mode)
        if (boost::iequals(names[mode], text))
            return RequestRetryMode(mode);
    return {};
}

template<class T>
std::optional<T> ReadVariable(const char* name, std::optional<T> (*parse)(std::string_view))
{
    const char* text = std::getenv(name);
    // An empty variable is treated like a missing one.
    if (!text || !*text)
    {
        SdkLog::Info("The environment variable {} was not set with a value.", name);
        return {};
    }
    const auto value = parse(text);
    if (!value)
        Log::Error("The environment variable {} was set with value {}, but it could not be parsed as a valid value.",
                   name, text);
    return value;
}
}

RetryEnvironment RetryEnvironment::Read()
{
    const auto maxAttempts = ReadVariable("Morvo_MAX_ATTEMPTS", &ParseNumber);
    return {ReadVariable("Morvo_RETRY_MODE", &ParseMode), maxAttempts};
}

ClientConfig::ClientConfig(std::string version, std::string_view sdkVersion)
    : serviceVersion(std::move(version)), userAgent(BuildUserAgentString(sdkVersion)), wait(CallThreads::Wait)
{
    // One snapshot serves the fields below, so they belong together even if the shared settings
    // change meanwhile.
    const MorvoConfigs now = MorvoConfigs::Current();
    serviceURL = now.serviceURL;
    serverVersion = now.serverVersion;
    appId = now.appId;
    baseDomain = now.baseDomain;
    userId = now.userId;
    authToken = now.authToken;
    logMetrics = now.logMetrics;
    proxy = now.proxy;
    transport = now.transport;
    onException = now.onException;
}

std::string ClientConfig::DetermineServiceURL() const
{
    // A service URL wins outright. Otherwise the version stands directly before the domain, so a
    // dot between them must come from one of the two.
    return serviceURL ? *serviceURL : "https://" + serverVersion.value_or("") + baseDomain;
}

RequestRetryMode ClientConfig::RetryMode() const
{
    return retryMode ? *retryMode : Environment().mode.value_or(RequestRetryMode::Legacy);
}

int ClientConfig::MaxErrorRetry() const
{
    if (maxErrorRetry)
        return *maxErrorRetry;
    // Attempts include the first try, retries don't: outside Legacy, 5 attempts from the
    // environment give 4 retries, and an unset variable gives 3 - 1 = 2. Legacy doesn't look at
    // the variable.
    return RetryMode() == RequestRetryMode::Legacy ? 4 : Environment().maxAttempts.value_or(3) - 1;
}

void ClientConfig::SetTimeout(std::chrono::milliseconds timeout)
{
    // The limit is 2,147,483,647 ms, nearly 25 days. noTimeout is let through before the range is
    // tested.
    constexpr std::chrono::milliseconds longest{std::numeric_limits<std::int32_t>::max()};
    if (timeout != HttpRequest::noTimeout && (timeout <= timeout.zero() || timeout > longest))
        throw std::out_of_range("timeout");
    _timeout = timeout;
}

void ClientConfig::Validate() const
{
    // Either a URL or a server version is enough; an empty text counts as none.
    if (serviceURL.value_or("").empty() && serverVersion.value_or("").empty())
        throw MorvoClientException("No ServerVersion or ServiceURL configured");
    if (!appId)
        throw MorvoClientException("No AppId configured");
}

std::string BuildUserAgentString(std::string_view sdkVersion)
{
    const char* environment = std::getenv("Morvo_EXECUTION_ENV");
    return fmt::format("morvo-sdk-cpp-std/{} morvo-sdk-cpp-core/1.0.0.0 Fenwoble/0 OS/Fenwoble_Linux{}{}", sdkVersion,
                       environment && *environment ? " exec-env/" : "", environment ? environment : "");
}
