#pragma once

#include "backend/sdk/runtime/RuntimePipeline.h"
#include "backend/sdk/runtime/retry/RetryPolicy.h"

namespace Morvo
{
/// Makes attempts for as long as its policy allows.
class RetryHandler : public PipelineHandler
{
public:
    explicit RetryHandler(std::unique_ptr<RetryPolicy> policy) : retryPolicy(std::move(policy)) {}

    void InvokeSync(ExecutionContext& context) override;

    const std::unique_ptr<RetryPolicy> retryPolicy;

private:
    /// False when the failure is final.
    bool CountRetry(ExecutionContext& context, const std::exception& failure);
};
}
