#pragma once

#include "backend/sdk/runtime/FallbackSettings.h"
#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/CryptoUtil.h"

namespace Morvo
{
class RegionEndpoint;

/// How one client talks to its service. It holds the identity of the moment at which it was made: after another login,
/// make a new client. A service derives its own only to fill in the constructor's arguments.
class ClientConfig
{
public:
    static constexpr std::chrono::milliseconds infiniteTimeout = HttpRequest::noTimeout;
    static constexpr std::chrono::milliseconds maxTimeout{2'147'483'647};
    static constexpr int maxRetriesDefault = 2;
    static constexpr int maxRetriesLegacyDefault = 4;

    /// `serviceName` finds the endpoint in a region and goes into signatures. `sdkVersion` is the version of the
    /// service's client, for the user agent.
    ClientConfig(std::string serviceName, std::string serviceVersion, std::string_view sdkVersion);

    std::string regionEndpointServiceName;
    std::string serviceVersion;
    std::string userAgent;
    bool useAlternateUserAgentHeader;

    // Where the service is: the first of these three that is there.
    std::optional<std::string> serviceURL;
    std::optional<std::string> serverVersion;
    const RegionEndpoint* GetRegionEndpoint() const;
    /// Takes away the other two. With none, the region is the process's.
    void SetRegionEndpoint(const RegionEndpoint* region);

    std::string baseDomain;
    bool useHttp = false;
    bool useDualstackEndpoint = false;
    bool disableHostPrefixInjection = false;
    std::optional<bool> endpointDiscoveryEnabled;
    int endpointDiscoveryCacheLimit = 1000;

    // Who asks.
    std::optional<std::string> appId;
    std::string userId;
    std::string authToken;
    std::optional<std::string> authenticationRegion;
    std::string authenticationServiceName;
    std::string signatureVersion = "4";
    SigningAlgorithm signatureMethod = SigningAlgorithm::HmacSHA256;
    bool resignRetries = false;

    std::optional<RequestRetryMode> retryMode;
    std::optional<int> maxErrorRetry;
    /// Whether retries draw on the budget that all clients of one address share.
    bool throttleRetries = true;
    /// Whether a call fails at once instead of waiting for its turn; Adaptive only.
    bool fastFailRequests = false;

    bool disableLogging = false;
    bool logResponse = false;
    bool logMetrics;
    /// Keeps the beginning of each answer for the text of a failure, also in a client that logs no answers.
    bool readEntireResponse = false;

    bool allowAutoRedirect = true;
    int bufferSize = 8192;
    std::int64_t progressUpdateInterval = 102'400;
    bool cacheHttpClient = true;
    std::optional<int> httpClientCacheSize;
    std::optional<int> maxConnectionsPerServer;
    /// What it leaves empty comes from MorvoConfigs.
    ProxyConfig proxy;

    HttpTransport transport;
    /// The pause between two attempts.
    decltype(MorvoConfigs::sleep) wait;

    std::string DetermineServiceURL() const;
    /// Where this service is in a region.
    std::string GetUrl(const RegionEndpoint& region) const;

    // What is set here, else in the fallback settings, else the default.
    RequestRetryMode RetryMode() const;
    int MaxErrorRetry() const;
    bool EndpointDiscoveryEnabled() const;

    int HttpClientCacheSize() const;
    ProxyConfig GetWebProxy() const;

    /// Of each attempt. Throws for a time that isn't positive; infiniteTimeout waits for ever.
    void SetTimeout(std::chrono::milliseconds timeout) { _timeout = ValidateTimeout(timeout); }
    std::optional<std::chrono::milliseconds> Timeout() const { return _timeout; }
    void SetReadWriteTimeout(std::chrono::milliseconds timeout) { _readWriteTimeout = ValidateTimeout(timeout); }
    std::optional<std::chrono::milliseconds> ReadWriteTimeout() const { return _readWriteTimeout; }

    /// How far the service's clock is ahead of the device's.
    Duration ClockOffset() const;
    Instant CorrectedUtcNow() const;

    /// Throws when the settings don't say where the service is or which application this is.
    void Validate() const;

private:
    static std::chrono::milliseconds ValidateTimeout(std::chrono::milliseconds timeout);

    const RegionEndpoint* _regionEndpoint = nullptr;
    bool _probeForRegionEndpoint = false;
    std::optional<std::chrono::milliseconds> _timeout;
    std::optional<std::chrono::milliseconds> _readWriteTimeout;
};
}
