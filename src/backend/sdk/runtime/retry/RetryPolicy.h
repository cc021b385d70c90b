#pragma once

#include "backend/sdk/runtime/ExecutionContext.h"

#include <set>

namespace Morvo
{
/// Decides after a failed attempt whether there is another one, and when. One serves all calls of a client.
class RetryPolicy
{
public:
    /// The one that the configuration's retry mode names.
    static std::unique_ptr<RetryPolicy> For(const ClientConfig& config, Logger logger);
    virtual ~RetryPolicy() = default;

    /// Whether to try again; a retry is paid for from the budget.
    bool Retry(ExecutionContext& context, const std::exception& failure);

    /// Waits for this client's turn to send. `cause` is the failure that is being retried, none at first.
    virtual void ObtainSendToken(ExecutionContext&, std::exception_ptr /*cause*/) {}
    virtual void WaitBeforeRetry(ExecutionContext& context) = 0;
    virtual void NotifySuccess(ExecutionContext& context);

    int maxRetries;
    std::set<std::string, LessIgnoringCase> throttlingErrorCodes;
    std::set<std::string> timeoutErrorCodesToRetryOn{"RequestTimeout", "RequestTimeoutException"};
    std::set<std::string> errorCodesToRetryOn;
    std::set<int> httpStatusCodesToRetryOn{500, 502, 503, 504};

protected:
    RetryPolicy(const ClientConfig& config, CapacityManager costs);

    virtual bool CanRetry(const ExecutionContext& context) const
    {
        return context.request->IsRequestStreamRewindable();
    }
    virtual bool RetryLimitReached(const ExecutionContext& context) const { return context.retries >= maxRetries; }
    virtual bool RetryForException(ExecutionContext& context, const std::exception& failure) const;
    /// The last word, once a failure is known to be worth a retry.
    virtual bool OnRetry(ExecutionContext& context, bool bypassAcquireCapacity, bool isThrottlingError);

    virtual bool IsThrottlingError(const std::exception& failure) const;
    virtual bool IsServiceTimeoutError(const std::exception& failure) const;
    /// A failure that may well be gone at the next attempt.
    virtual bool IsTransientError(const ExecutionContext& context, const std::exception& failure) const;

private:
    /// Whether a request failed only because the clocks differ. Then the difference is known from now on.
    bool IsClockskew(ExecutionContext& context, const std::exception& failure) const;

    Logger _logger = Logger::EmptyLogger();
    const CapacityManager _costs;
    /// None: as many retries as you like.
    const std::shared_ptr<RetryCapacity> _retryCapacity;
};
}
