/*
 * Implements a probe as a single HTTP request, which is put together in the constructor and sent
 * by StartOperation.
 */
#pragma once

#include "backend/WebCall.h"
#include "frame/diagnostics/INetworkDiagnosticOperation.h"

namespace Managers::NetworkDiagnostic
{
/// Asks an address. Any answer shows that the way there is open, also a refusal.
class HttpNetworkDiagnosticOperation : public Referable, public INetworkDiagnosticOperation
{
public:
    // A HEAD request brings no body, which spares the download where only reachability matters.
    HttpNetworkDiagnosticOperation(std::string name, std::string url, int timeoutSeconds, bool headRequest);

    const std::string& Name() const override { return _name; }
    // Empty until the request has completed.
    std::optional<std::string> DebugData() const override { return _debugData; }
    NetworkDiagnosticOperationState State() const override { return _state; }
    std::int64_t LatencyMilliSeconds() const override;
    void StartOperation() override;

private:
    void Complete(int status);

    std::string _name;
    WebCall _request;
    std::optional<std::string> _debugData;
    NetworkDiagnosticOperationState _state = NetworkDiagnosticOperationState::Ready;
    // A steady clock keeps the latency right when the device's time is changed. _completed counts
    // only after Running.
    std::chrono::steady_clock::time_point _sent, _completed;
};
}
