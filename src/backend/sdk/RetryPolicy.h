#pragma once

#include "backend/sdk/ClientConfig.h"

#include <atomic>
#include <memory>

class TokenBucket;

/// What a call's retries have come to so far.
struct RetryState
{
    /// What the call last took from the shared budget, given back when it succeeds.
    enum class Capacity
    {
        Increment,
        Retry,
        Timeout
    };

    int retries = 0;
    Capacity lastCapacity = Capacity::Increment;
    bool hasTriedAnotherEndpoint = false;
    std::string answerDate; // the Date header of the latest answer
};

/// Decides after a failed attempt whether there is another one, and when.
class RetryPolicy
{
public:
    explicit RetryPolicy(const ClientConfig& config);

    /// Waits for this client's turn to send; only Adaptive limits the pace. Throws MorvoClientException when there is
    /// none in time.
    void ObtainSendToken(const RetryState& state, std::stop_token stop);

    /// Whether to try again; a retry is paid for from the budget.
    bool Retry(RetryState& state, const std::exception& failure);
    std::chrono::milliseconds Delay(int retries);
    void NotifySuccess(const RetryState& state);

    const int maxRetries;

private:
    bool RetryForException(RetryState& state, const std::exception& failure) const;
    int Cost(RetryState::Capacity capacity) const;

    const RequestRetryMode _mode;
    const bool _failFast;
    const std::string _endpoint;
    /// The retries that are left, by address, for all clients of the process. None: as many as you like.
    std::shared_ptr<std::atomic<int>> _budget;
    std::shared_ptr<TokenBucket> _pace;
    decltype(ClientConfig::wait) _wait;
};
