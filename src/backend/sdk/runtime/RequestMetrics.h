#pragma once

#include <boost/describe/enum.hpp>
#include <chrono>
#include <map>
#include <string>
#include <vector>

namespace Morvo
{
BOOST_DEFINE_ENUM_CLASS(Metric, MorvoErrorCode, MorvoRequestID, MrvId2, BytesProcessed, Exception, RedirectLocation,
                        ResponseProcessingTime, ResponseUnmarshallTime, ResponseReadTime, StatusCode, AttemptCount,
                        CredentialsRequestTime, HttpRequestTime, ProxyHost, ProxyPort, RequestSigningTime,
                        RetryPauseTime, StringToSign, CanonicalRequest, CSMAttemptLatency, AsyncCall, ClientExecuteTime,
                        MethodName, ServiceEndpoint, ServiceName, RequestSize, MrvCfId)

/// What one call took, for the log: nothing secret belongs here. It is used by the call's thread alone.
class RequestMetrics
{
public:
    using Milliseconds = std::chrono::duration<double, std::milli>;

    /// Stops its timing when it goes.
    class [[nodiscard]] TimingEvent
    {
    public:
        TimingEvent(RequestMetrics& metrics, Metric metric) : _metrics(metrics), _metric(metric) {}
        ~TimingEvent() { _metrics.StopEvent(_metric); }
        TimingEvent(const TimingEvent&) = delete;

    private:
        RequestMetrics& _metrics;
        Metric _metric;
    };

    explicit RequestMetrics(bool isEnabled = false) : isEnabled(isEnabled) {}

    TimingEvent StartEvent(Metric metric);
    void AddProperty(Metric metric, std::string value) { properties[metric].push_back(std::move(value)); }
    void SetCounter(Metric metric, std::int64_t value) { counters[metric] = value; }

    /// In the format that MorvoConfigs asks for.
    std::string ToString() const;

    /// Whether they are logged.
    bool isEnabled;
    std::map<Metric, std::vector<std::string>> properties;
    std::map<Metric, std::vector<Milliseconds>> timings;
    std::map<Metric, std::int64_t> counters;
    std::vector<std::string> errors;

private:
    void StopEvent(Metric metric);

    std::map<Metric, std::chrono::steady_clock::time_point> _inFlight;
};
}
