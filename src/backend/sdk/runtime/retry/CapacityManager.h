#pragma once

#include <atomic>
#include <memory>
#include <string>

namespace Morvo
{
enum class CapacityType
{
    Increment,
    Retry,
    Timeout
};

/// The retries that all clients of one address have left. A service that is down isn't asked five times by everybody.
struct RetryCapacity
{
    explicit RetryCapacity(int maxCapacity) : maxCapacity(maxCapacity), availableCapacity(maxCapacity) {}

    const int maxCapacity;
    std::atomic<int> availableCapacity;
};

/// What retries cost, and what successes give back.
struct CapacityManager
{
    int initialRetryTokens = 100;
    int retryCost = 5;
    int noRetryIncrement = 1;
    int timeoutRetryCost = 5;

    /// The same for all managers.
    std::shared_ptr<RetryCapacity> GetRetryCapacity(const std::string& serviceURL) const;
    bool TryAcquireCapacity(RetryCapacity& capacity, CapacityType type) const;
    void ReleaseCapacity(CapacityType type, RetryCapacity& capacity) const;

private:
    int AmountOf(CapacityType type) const;
};
}
