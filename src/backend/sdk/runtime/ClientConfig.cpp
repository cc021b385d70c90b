/*
 * Gathers the settings of one client and works out the effective ones. The constructor copies
 * identity, address and transport from one snapshot of MorvoConfigs, so later changes there don't
 * reach an existing client. Retry settings, proxy and a probed region are instead resolved at each
 * call, with a value set on the client taking precedence. The resolved address also selects the
 * clock correction, so the clock methods can fail when no address can be determined.
 */
#include "backend/sdk/runtime/ClientConfig.h"

#include "backend/sdk/credentials/regions/FallbackRegionFactory.h"
#include "backend/sdk/runtime/CorrectClockSkew.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/util/http/Uri.h"
#include "backend/sdk/util/http/UserAgent.h"

#include <thread>

namespace Morvo
{
// `serviceName` is copied first and moved last. Members are initialised in the order of their
// declaration, so authenticationServiceName must stay declared after regionEndpointServiceName.
ClientConfig::ClientConfig(std::string serviceName, std::string version, std::string_view sdkVersion)
    : regionEndpointServiceName(serviceName), serviceVersion(std::move(version)),
      userAgent(InternalSDKUtils::BuildUserAgentString(sdkVersion)), authenticationServiceName(std::move(serviceName))
{
    // One snapshot serves all the fields, so they belong together even if the configuration
    // changes meanwhile.
    const auto now = MorvoConfigs::Snapshot();
    useAlternateUserAgentHeader = now->useAlternateUserAgentHeader;
    serviceURL = now->serviceURL;
    serverVersion = now->serverVersion;
    baseDomain = now->baseDomain;
    appId = now->appId;
    userId = now->userId;
    authToken = now->authToken;
    logMetrics = now->loggingConfig.logMetrics;
    transport = now->transport;
    wait = now->sleep;
}

const RegionEndpoint* ClientConfig::GetRegionEndpoint() const
{
    // A new config has no region and doesn't probe, so this gives null until SetRegionEndpoint is
    // called; passing null there is what turns probing on.
    return _probeForRegionEndpoint ? FallbackRegionFactory::GetRegionEndpoint() : _regionEndpoint;
}

void ClientConfig::SetRegionEndpoint(const RegionEndpoint* region)
{
    // Both would take precedence over the region in DetermineServiceURL, so the region would have
    // no effect if they stayed.
    serviceURL.reset();
    serverVersion.reset(); // it is the game's own backend's
    _regionEndpoint = region;
    _probeForRegionEndpoint = !region;
}

std::string ClientConfig::DetermineServiceURL() const
{
    if (serviceURL)
        return *serviceURL;
    // Nothing is put between the two parts, so baseDomain must bring its own dot: "a" and ".b"
    // give the host "a.b". `useHttp` plays no part here, only in GetUrl.
    if (serverVersion)
        return "https://" + *serverVersion + baseDomain;
    const RegionEndpoint* region = GetRegionEndpoint();
    if (!region)
        throw InvalidOperationException("There is no service URL, no server version and no region");
    return GetUrl(*region);
}

std::string ClientConfig::GetUrl(const RegionEndpoint& region) const
{
    const std::string host = region.GetEndpointForService(regionEndpointServiceName, useDualstackEndpoint).hostname;
    return Uri((useHttp ? "http://" : "https://") + host).AbsoluteUri();
}

RequestRetryMode ClientConfig::RetryMode() const
{
    return retryMode ? *retryMode : FallbackSettings::Current().retryMode.value_or(RequestRetryMode::Legacy);
}

int ClientConfig::MaxErrorRetry() const
{
    if (maxErrorRetry)
        return *maxErrorRetry;
    if (RetryMode() == RequestRetryMode::Legacy)
        return maxRetriesLegacyDefault;
    // Attempts include the first try, retries don't: 3 attempts give 2 retries, and 1, 0 or a
    // negative number gives none. Legacy mode has returned before this and ignores the setting.
    const auto maxAttempts = FallbackSettings::Current().maxAttempts;
    return maxAttempts ? std::max(*maxAttempts, 1) - 1 : maxRetriesDefault;
}

bool ClientConfig::EndpointDiscoveryEnabled() const
{
    return endpointDiscoveryEnabled ? *endpointDiscoveryEnabled
                                    : FallbackSettings::Current().endpointDiscoveryEnabled.value_or(false);
}

int ClientConfig::HttpClientCacheSize() const
{
    // hardware_concurrency may return 0 when the number is unknown, so the result is raised to at
    // least 1.
    return std::max(httpClientCacheSize.value_or(int(std::thread::hardware_concurrency())), 1);
}

ProxyConfig ClientConfig::GetWebProxy() const
{
    ProxyConfig web = MorvoConfigs::Snapshot()->proxyConfig;
    if (!proxy.host.empty())
        web.host = proxy.host;
    if (proxy.port > 0)
        web.port = proxy.port;
    // Name and password are replaced as a pair if either is set, so that one of the client's is
    // never combined with one of the process's.
    if (!proxy.username.empty() || !proxy.password.empty())
    {
        web.username = proxy.username;
        web.password = proxy.password;
    }
    // Exceptions add up: a client can extend the process's bypass rules but can't take any away.
    web.bypassList.insert(web.bypassList.end(), proxy.bypassList.begin(), proxy.bypassList.end());
    web.bypassOnLocal |= proxy.bypassOnLocal;
    return web;
}

Duration ClientConfig::ClockOffset() const
{
    // With a manual correction no address is needed, so DetermineServiceURL, which may throw,
    // isn't called.
    const auto manual = CorrectClockSkew::GlobalClockCorrection();
    return manual ? *manual : CorrectClockSkew::GetClockCorrectionForEndpoint(DetermineServiceURL());
}

Instant ClientConfig::CorrectedUtcNow() const
{
    return CorrectClockSkew::GetCorrectedUtcNowForEndpoint(DetermineServiceURL());
}

void ClientConfig::Validate() const
{
    // The region is asked for last, so no fallback lookup happens when an address or server
    // version is set.
    if (serviceURL.value_or("").empty() && serverVersion.value_or("").empty() && !GetRegionEndpoint())
        throw MorvoClientException("No ServerVersion or ServiceURL configured");
    if (!appId)
        throw MorvoClientException("No AppId configured");
}

std::chrono::milliseconds ClientConfig::ValidateTimeout(std::chrono::milliseconds timeout)
{
    // Zero is refused, 1 ms and maxTimeout itself pass; infiniteTimeout is exempt from the range.
    if (timeout != infiniteTimeout && (timeout <= timeout.zero() || timeout > maxTimeout))
        throw ArgumentOutOfRangeException("timeout");
    return timeout;
}
}
