/*
 * Lets a dispatcher run probes in turn without knowing what they test: it picks one that is Ready,
 * listens to its event and starts it.
 */
#pragma once

#include "engine/core/Event.h"

#include <optional>
#include <string>

namespace Managers::NetworkDiagnostic
{
enum class NetworkDiagnosticOperationState
{
    Ready,
    Running,
    Succeeded,
    Failed
};
DESCRIBE_ENUM(NetworkDiagnosticOperationState, Ready, Running, Succeeded, Failed)

/// One probe of the connection.
class INetworkDiagnosticOperation
{
public:
    virtual ~INetworkDiagnosticOperation() = default;

    // By now State must have left Ready, or the dispatcher would pick the same probe again.
    Event<> OnOperationComplete;

    virtual const std::string& Name() const = 0;
    virtual std::optional<std::string> DebugData() const = 0;
    virtual NetworkDiagnosticOperationState State() const = 0;
    virtual std::int64_t LatencyMilliSeconds() const = 0;
    virtual void StartOperation() = 0;
};
}
