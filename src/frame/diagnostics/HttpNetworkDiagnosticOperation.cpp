/*
 * Sends one web request and times its answer. StartOperation notes the time and sends; Complete
 * fixes the end time, state and text before it raises the event, so that listeners read final
 * values.
 */
#include "frame/diagnostics/HttpNetworkDiagnosticOperation.h"

namespace Managers::NetworkDiagnostic
{
HttpNetworkDiagnosticOperation::HttpNetworkDiagnosticOperation(std::string name, std::string url, int timeoutSeconds,
                                                               bool headRequest)
    : _name(std::move(name)), _request{.method = headRequest ? "HEAD" : "GET",
                                       .url = std::move(url),
                                       .timeoutSeconds = timeoutSeconds}
{
}

std::int64_t HttpNetworkDiagnosticOperation::LatencyMilliSeconds() const
{
    // While running, this is the time waited so far. Before the start both time points are equal,
    // which gives 0.
    const auto end = _state == NetworkDiagnosticOperationState::Running ? std::chrono::steady_clock::now() : _completed;
    return std::chrono::duration_cast<std::chrono::milliseconds>(end - _sent).count();
}

void HttpNetworkDiagnosticOperation::StartOperation()
{
    _state = NetworkDiagnosticOperationState::Running;
    _sent = std::chrono::steady_clock::now();
    _request.Send().Then(
        [probe = Ref(this)](const Task<WebCall::Answer>& answer)
        {
            // The answer may come after the probe is gone; then it is dropped.
            if (probe)
                probe->Complete(answer.Result().status);
        });
}

void HttpNetworkDiagnosticOperation::Complete(int status)
{
    _completed = std::chrono::steady_clock::now();
    // Status 0 means that no answer came; a 404 or 500 still counts as success.
    _state = status == 0 ? NetworkDiagnosticOperationState::Failed : NetworkDiagnosticOperationState::Succeeded;
    _debugData = fmt::format("Response Code: {}", status);
    OnOperationComplete.Raise();
}
}
