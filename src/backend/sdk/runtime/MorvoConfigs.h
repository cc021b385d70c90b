#pragma once

#include "backend/sdk/runtime/ConfigValues.h"
#include "backend/sdk/runtime/HttpMessage.h"
#include "backend/sdk/runtime/LoggingConfig.h"
#include "backend/sdk/util/Time.h"
#include "backend/sdk/util/system/Environment.h"
#include "backend/sdk/util/threads/EventSource.h"

namespace Morvo
{
class MorvoServiceClient;
struct WebServiceExceptionEventArgs;

/// Client-side monitoring: a report of each call and attempt goes to a collector by UDP.
struct CSMConfig
{
    std::string csmHost = "127.0.0.1";
    int csmPort = 31000;
    std::string csmClientId;
    /// None: what the variable Morvo_CSM_ENABLED says, else off.
    std::optional<bool> csmEnabled;
};

/// The backend settings of the whole process. Any thread reads them as they were at one moment, so that the user id of
/// one login never goes with the token of another. A client keeps the identity that it was made with.
struct MorvoConfigs
{
    std::optional<std::string> appId;
    std::optional<std::string> serverVersion;
    /// The service's whole address. When it is missing, the server version and the domain make it up.
    std::optional<std::string> serviceURL;
    /// Nobody can own a name under ".invalid": a build that names no domain reaches nobody.
    std::string baseDomain = ".invalid";

    std::string userId;
    std::string authToken;

    /// Sent with every request while it isn't empty, also by clients that exist already.
    std::string labelConfig;
    bool useAlternateUserAgentHeader = false;

    bool correctForClockSkew = true;
    std::optional<Duration> manualClockCorrection;
    Duration clockOffset{};

    LoggingConfig loggingConfig;
    ProxyConfig proxyConfig;
    CSMConfig csmConfig;
    bool useSdkCache = GetConfigBool(ConfigKeys::useSdkCacheKey, true);

    // Empty: not set.
    /// A region's system name.
    std::string morvoRegion = GetConfig(ConfigKeys::morvoRegionKey);
    std::string morvoProfileName = GetConfig(ConfigKeys::morvoProfileNameKey);
    std::string morvoProfilesLocation = GetConfig(ConfigKeys::morvoProfilesLocationKey);
    std::string endpointDefinition = GetConfig(ConfigKeys::endpointDefinitionKey);

    // Asked only by programs that want credentials or address ranges from there. Scheme and host, without a final "/".
    std::string computeMetadataEndpoint = "http://metadata.invalid";
    std::string containerCredentialsEndpoint = "http://container-credentials.invalid";
    std::string ipRangesEndpoint = "https://ip-ranges.invalid";

    // The world outside; tests put their own here. Any thread calls these.
    HttpTransport transport = SendOverNetwork;
    std::function<Instant()> utcNowSource = GetUtcNow;
    std::function<void(std::chrono::milliseconds, std::stop_token)> sleep = SleepInRealTime;
    std::function<std::optional<std::string>(const std::string&)> environment = ReadProcessEnvironment;

    /// Whether there is a service to reach at all.
    bool HasService() const { return !serviceURL.value_or("").empty() || !baseDomain.ends_with(".invalid"); }

    static MorvoConfigs Current() { return *Snapshot(); }
    /// The same without a copy.
    static std::shared_ptr<const MorvoConfigs> Snapshot();
    /// All at once for who reads. A change within a change is part of it.
    static void Change(const std::function<void(MorvoConfigs&)>& change);

    /// Hears of the failed calls of every client, before the client's own subscribers.
    static EventSource<const MorvoServiceClient&, WebServiceExceptionEventArgs&>& ExceptionEventHandler();
    /// Raised with "LogTo" when the log's destination has changed.
    static EventSource<std::string_view>& PropertyChanged();

    /// `source` is a class ("Morvo::RetryHandler") or a namespace ("Morvo"), in any case.
    static void AddTraceListener(const std::string& source, TraceListener listener);
    static void RemoveTraceListener(const std::string& source, const std::string& name);
    static std::vector<TraceListener> TraceListeners(const std::string& source);
};
}
