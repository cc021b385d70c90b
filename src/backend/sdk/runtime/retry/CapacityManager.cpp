/*
 * Keeps one shared budget of retry tokens for each service address and lets policies take from it
 * and give back. The budgets live in a process-wide map behind a mutex, while the token counts are
 * changed by atomic compare-and-exchange without a lock. A count stays between zero and its
 * maximum as long as the configured amounts are not negative.
 */
#include "backend/sdk/runtime/retry/CapacityManager.h"

#include "backend/sdk/util/Failure.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <mutex>

namespace Morvo
{
std::shared_ptr<RetryCapacity> CapacityManager::GetRetryCapacity(const std::string& serviceURL) const
{
    static std::mutex lock;
    // Never destroyed, so threads that still run while the process exits can use it.
    static auto& capacities = *new std::map<std::string, std::shared_ptr<RetryCapacity>>;
    std::scoped_lock guard(lock);
    auto& capacity = capacities[serviceURL];
    // The first manager to ask for an address fixes its maximum, by default 5 * 100 = 500 tokens;
    // later ones get the same budget whatever their own numbers.
    if (!capacity)
        capacity = std::make_shared<RetryCapacity>(retryCost * initialRetryTokens);
    return capacity;
}

bool CapacityManager::TryAcquireCapacity(RetryCapacity& capacity, CapacityType type) const
{
    const int cost = type == CapacityType::Timeout ? timeoutRetryCost : retryCost;
    // When another thread changes the count first, the exchange fails and reloads `left`, and the
    // check is made again. With 4 tokens left and a cost of 5 nothing is taken. A negative cost is
    // refused, as it would add tokens.
    for (int left = capacity.availableCapacity; cost >= 0 && left >= cost;)
        if (capacity.availableCapacity.compare_exchange_weak(left, left - cost))
            return true;
    return false;
}

void CapacityManager::ReleaseCapacity(CapacityType type, RetryCapacity& capacity) const
{
    // Capped at the maximum: 498 + 5 gives 500, not 503.
    int left = capacity.availableCapacity;
    while (
        !capacity.availableCapacity.compare_exchange_weak(left, std::min(left + AmountOf(type), capacity.maxCapacity)))
        ;
}

int CapacityManager::AmountOf(CapacityType type) const
{
    switch (type)
    {
    case CapacityType::Increment:
        return noRetryIncrement;
    case CapacityType::Retry:
        return retryCost;
    case CapacityType::Timeout:
        return timeoutRetryCost;
    }
    throw NotSupportedException(fmt::format("Unsupported CapacityType {0}", int(type)));
}
}
