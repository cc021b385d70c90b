#pragma once

#include "backend/sdk/runtime/RuntimePipeline.h"

namespace Morvo
{
/// Times the whole call, and logs its metrics however it ends.
class MetricsHandler : public PipelineHandler
{
public:
    void InvokeSync(ExecutionContext& context) override;

private:
    void LogMetrics(const RequestMetrics& metrics) const;
};

/// Client-side monitoring: sends the collector one JSON datagram for each call or attempt. It holds nothing secret,
/// and whether it arrives makes no difference to the call.
class MonitoringHandler : public PipelineHandler
{
public:
    enum class Scope
    {
        Call,
        Attempt
    };

    explicit MonitoringHandler(Scope scope) : _scope(scope) {}

    void InvokeSync(ExecutionContext& context) override;

private:
    void Report(const ExecutionContext& context, Instant start, const std::exception* failure) const;

    const Scope _scope;
};

bool IsMonitoringEnabled();
}
