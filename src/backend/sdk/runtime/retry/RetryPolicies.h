#pragma once

#include "backend/sdk/runtime/retry/RetryPolicy.h"
#include "backend/sdk/runtime/retry/TokenBucket.h"

namespace Morvo
{
/// The legacy mode: each wait is four times the one before.
class DefaultRetryPolicy : public RetryPolicy
{
public:
    explicit DefaultRetryPolicy(const ClientConfig& config) : RetryPolicy(config, {}) {}

    void WaitBeforeRetry(ExecutionContext& context) override;

    /// 100, 400, 1600, 6400 … milliseconds for 0, 1, 2, 3 … retries.
    static std::chrono::milliseconds CalculateRetryDelay(int retries, int maxBackoffInMilliseconds);
    /// Whether the failure, or one of its inner ones, has a text by which HTTP clients tell of a broken connection.
    static bool ContainErrorMessage(const std::exception& failure);

    int maxBackoffInMilliseconds = 30'000;
};

/// Waits a random part of a time that doubles, so that clients that failed together don't come back together.
class StandardRetryPolicy : public RetryPolicy
{
public:
    explicit StandardRetryPolicy(const ClientConfig& config) : RetryPolicy(config, {.timeoutRetryCost = 10}) {}

    void WaitBeforeRetry(ExecutionContext& context) override;

    static std::chrono::milliseconds CalculateRetryDelay(int retries, int maxBackoffInMilliseconds);

    int maxBackoffInMilliseconds = 20'000;
};

/// Also slows down all of the client's requests once the service has complained of too many.
class AdaptiveRetryPolicy : public StandardRetryPolicy
{
public:
    using StandardRetryPolicy::StandardRetryPolicy;

    /// Throws MorvoClientException when there is no turn in time.
    void ObtainSendToken(ExecutionContext& context, std::exception_ptr cause) override;
    void NotifySuccess(ExecutionContext& context) override;

private:
    bool OnRetry(ExecutionContext& context, bool bypassAcquireCapacity, bool isThrottlingError) override;

    TokenBucket _tokenBucket;
};
}
