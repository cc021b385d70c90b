/*
 * Runs the configured probes one at a time and reports on them through events. A dispatch builds
 * fresh probes; Process starts the first that is Ready and is called again by its completion,
 * until none is left. The current list is thus both queue and result. At the end it becomes the
 * previous list, which the reports of the next dispatch carry along.
 */
#include "frame/diagnostics/NetworkDiagnosticManager.h"

#include "engine/core/EnumName.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "frame/diagnostics/HttpNetworkDiagnosticOperation.h"

namespace Managers::NetworkDiagnostic
{
void NetworkDiagnosticManager::AttemptToDispatchOperations()
{
    // One instance is kept between calls, because the waiting period, the count and the previous
    // results live in it.
    if (!s_networkDiagnosticManager)
        s_networkDiagnosticManager = std::make_shared<NetworkDiagnosticManager>();
    s_networkDiagnosticManager->Dispatch();
}

NetworkDiagnosticManager::Probes NetworkDiagnosticManager::ConfiguredProbes()
{
    Probes probes;
    const auto add = [&](const char* name, const std::string& host, const std::string& path, bool headRequest)
    {
        // An empty host leaves its probe out.
        if (!host.empty())
            probes.push_back(std::make_shared<HttpNetworkDiagnosticOperation>(name, WebCall::Address(host, path),
                                                                              kTimeoutSeconds, headRequest));
    };
    if (const GameConfig* config = AppInterface::Config)
    {
        add("qel_time", config->DiagnosticTimeHost, "/time", false);
        add("zccd_hash", config->DiagnosticContentHost,
            fmt::format("/client_api/v1/buckets/{}/entries/{}/versions/{}/content/", config->DiagnosticBucketId,
                        config->DiagnosticEntryId, config->DiagnosticVersionId),
            true);
    }
    return probes;
}

void NetworkDiagnosticManager::Dispatch()
{
    const double millisecondsSince = (DateTime::UtcNow() - _dispatchTime).TotalSeconds() * 1000;
    // The absolute value matters when the clock is set back: an hour back counts as an hour
    // passed, instead of blocking dispatches until the clock catches up.
    if (IsCurrentlyRunning() || std::abs(millisecondsSince) < kMaxDispatchFrequencyMilliSeconds)
        return;
    _currentNetworkRequests = ConfiguredProbes();
    // Leaves before the time and count are set, so an empty configuration uses up neither.
    if (_currentNetworkRequests.empty())
        return;
    _dispatchTime = DateTime::UtcNow();
    ++_requestCount;
    TellStep("start");
    Process();
}

/// Starts the next probe, or ends the dispatch.
void NetworkDiagnosticManager::Process()
{
    // Takes the probes in list order. A failed one is no longer Ready either, so it doesn't stop
    // the rest.
    const auto next = std::ranges::find(_currentNetworkRequests, NetworkDiagnosticOperationState::Ready,
                                        &INetworkDiagnosticOperation::State);
    if (next != _currentNetworkRequests.end())
    {
        (*next)->OnOperationComplete.Add(this, &NetworkDiagnosticManager::Process);
        (*next)->StartOperation();
        return DescribeConnection();
    }
    // Must come before the lists are swapped: it reports the final states as "curr" and sets the
    // time that is then kept as the previous one.
    DescribeConnection();
    _previousNetworkRequests = std::exchange(_currentNetworkRequests, {});
    _previousDateTime = _currentDateTime;
    TellStep("finish");
}

void NetworkDiagnosticManager::TellStep(const char* name) const
{
    StepTaken.Raise({{"name", name}, {"request_num", std::to_string(_requestCount)}});
}

// Raised after each start and once at the end, so two probes give three reports.
void NetworkDiagnosticManager::DescribeConnection()
{
    Entries entries;
    const auto describe = [&](const std::string& prefix, int number, DateTime time, const Probes& probes)
    {
        entries[prefix + "_requestNum"] = std::to_string(number);
        entries[prefix + "_dateTime"] = time.ToText();
        for (const auto& probe : probes)
        {
            // Keys are flat, such as "curr_qel_time_state" or "prev_zccd_hash_latency".
            const std::string key = prefix + "_" + probe->Name();
            entries[key + "_state"] = EnumName(probe->State());
            entries[key + "_latency"] = std::to_string(probe->LatencyMilliSeconds());
            if (const auto data = probe->DebugData())
                entries[key + "_debugData"] = *data;
        }
    };
    // The first dispatch has no predecessor. During the second, "prev_requestNum" is 1 and
    // "curr_requestNum" is 2.
    if (!_previousNetworkRequests.empty())
        describe("prev", _requestCount - 1, _previousDateTime, _previousNetworkRequests);
    _currentDateTime = DateTime::UtcNow();
    describe("curr", _requestCount, _currentDateTime, _currentNetworkRequests);
    ConnectionDescribed.Raise(entries);
}
}
