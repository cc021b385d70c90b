#pragma once

#include "backend/sdk/MorvoConfigs.h"

enum class RequestRetryMode
{
    Legacy,
    Standard,
    Adaptive
};

/// How one client talks to its service. It holds the identity of the moment at which it was made:
/// after another login, make a new client.
class ClientConfig
{
public:
    /// `sdkVersion` is the version of the service's client, for the user agent.
    ClientConfig(std::string serviceVersion, std::string_view sdkVersion);

    std::string serviceVersion;
    std::string userAgent;

    std::optional<std::string> serviceURL;
    std::optional<std::string> serverVersion;
    std::optional<std::string> appId;
    std::string baseDomain;
    std::string userId;
    std::string authToken;

    /// None: what the environment says, else Legacy.
    std::optional<RequestRetryMode> retryMode;
    std::optional<int> maxErrorRetry;
    /// Whether retries draw on the budget that all clients of one address share.
    bool throttleRetries = true;
    /// Whether a call fails at once instead of waiting for its turn; Adaptive only.
    bool fastFailRequests = false;
    bool allowAutoRedirect = true;
    bool logResponse = false;
    bool logMetrics;

    HttpProxy proxy;
    HttpTransport transport;
    /// The pause between two attempts; throws TaskCancelled when stopped.
    std::function<void(std::chrono::milliseconds, std::stop_token)> wait;

    // Heard on the thread that makes the call.
    std::function<void(HttpRequest&)> beforeRequest;
    std::function<void(const HttpRequest&, const HttpResponse&)> afterResponse;
    /// False swallows the failure: the call ends with a response whose status is 0.
    std::function<bool(const std::exception&)> onException;

    std::string DetermineServiceURL() const;
    RequestRetryMode RetryMode() const;
    int MaxErrorRetry() const;

    /// Of each attempt. Throws for a time that isn't positive; HttpRequest::noTimeout waits for ever.
    void SetTimeout(std::chrono::milliseconds timeout);
    std::chrono::milliseconds Timeout() const { return _timeout; }

    /// Throws when the settings don't say where the service is or which application this is.
    void Validate() const;

private:
    std::chrono::milliseconds _timeout = HttpRequest().timeout;
};

/// What the environment says about retries. Read once: a mistake in it is told once.
struct RetryEnvironment
{
    std::optional<RequestRetryMode> mode;
    std::optional<int> maxAttempts;

    static RetryEnvironment Read();
};

std::string BuildUserAgentString(std::string_view sdkVersion);
