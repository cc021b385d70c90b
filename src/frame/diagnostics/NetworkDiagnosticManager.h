#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/PerGame.h"
#include "frame/diagnostics/INetworkDiagnosticOperation.h"

namespace Managers::NetworkDiagnostic
{
/// After a failed login it probes two outside addresses, so that a later report tells how the connection stood.
/// It probes only those that the configuration names.
class NetworkDiagnosticManager : public Referable
{
public:
    using Entries = OrderedMap<std::string, std::string>;

    static constexpr int kMaxDispatchFrequencyMilliSeconds = 600'000;
    static constexpr int kTimeoutSeconds = 30;

    /// For the crash reports: a dispatch starts or finishes, and all that is known of the last two.
    static inline Event<const Entries&> StepTaken, ConnectionDescribed;

    /// Does nothing while a dispatch runs, or soon after the start of one.
    static void AttemptToDispatchOperations();

    bool IsCurrentlyRunning() const { return !_currentNetworkRequests.empty(); }

private:
    using Probes = std::vector<std::shared_ptr<INetworkDiagnosticOperation>>;

    static Probes ConfiguredProbes();
    void Dispatch();
    void Process();
    void TellStep(const char* name) const;
    void DescribeConnection();

    static inline PerGame<std::shared_ptr<NetworkDiagnosticManager>> s_networkDiagnosticManager;

    Probes _currentNetworkRequests, _previousNetworkRequests;
    DateTime _currentDateTime, _previousDateTime;
    DateTime _dispatchTime;
    int _requestCount = 0;
};
}

using Managers::NetworkDiagnostic::NetworkDiagnosticManager;
