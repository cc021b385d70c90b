#include "backend/sdk/RetryPolicy.h"

#include "backend/sdk/CorrectClockSkew.h"
#include "backend/sdk/Failures.h"
#include "backend/sdk/TokenBucket.h"

#include <algorithm>
#include <boost/algorithm/string/predicate.hpp>
#include <cmath>
#include <mutex>
#include <random>
#include <unordered_map>

using Capacity = RetryState::Capacity;

namespace
{
constexpr int fullBudget = 500;

std::shared_ptr<std::atomic<int>> BudgetOf(const std::string& address)
{
    static std::mutex lock;
    static std::unordered_map<std::string, std::shared_ptr<std::atomic<int>>> budgets;
    std::scoped_lock guard(lock);
    auto& budget = budgets[address];
    if (!budget)
        budget = std::make_shared<std::atomic<int>>(fullBudget);
    return budget;
}

double Jitter()
{
    thread_local std::mt19937 source{std::random_device{}()};
    return std::uniform_real_distribution(0.0, 1.0)(source);
}

bool IsThrottling(const MorvoServiceException* refusal)
{
    static constexpr std::string_view codes[] = {"Throttling",
                                                 "ThrottlingException",
                                                 "ThrottledException",
                                                 "RequestThrottledException",
                                                 "TooManyRequestsException",
                                                 "ProvisionedThroughputExceededException",
                                                 "TransactionInProgressException",
                                                 "RequestLimitExceeded",
                                                 "BandwidthLimitExceeded",
                                                 "LimitExceededException",
                                                 "RequestThrottled",
                                                 "SlowDown",
                                                 "PriorRequestNotComplete"};
    return refusal && std::any_of(std::begin(codes), std::end(codes),
                                  [&](auto code) { return boost::iequals(refusal->errorCode, code); });
}

bool IsServiceTimeout(const MorvoServiceException* refusal)
{
    return refusal && (refusal->errorCode == "RequestTimeout" || refusal->errorCode == "RequestTimeoutException");
}

/// A failure that may well be gone at the next attempt.
bool IsTransient(const std::exception& failure, const MorvoServiceException* refusal)
{
    if (!refusal)
        return dynamic_cast<const HttpRequestException*>(&failure);
    switch (refusal->statusCode)
    {
    case 500:
    case 502:
    case 503:
    case 504:
        return true;
    case 200:
        return dynamic_cast<const MorvoUnmarshallingException*>(refusal);
    default:
        return false;
    }
}
}

RetryPolicy::RetryPolicy(const ClientConfig& config)
    : maxRetries(config.MaxErrorRetry()), _mode(config.RetryMode()), _failFast(config.fastFailRequests),
      _endpoint(config.DetermineServiceURL()), _budget(config.throttleRetries ? BudgetOf(_endpoint) : nullptr),
      _pace(_mode == RequestRetryMode::Adaptive ? std::make_shared<TokenBucket>() : nullptr), _wait(config.wait)
{
}

void RetryPolicy::ObtainSendToken(const RetryState& state, std::stop_token stop)
{
    const auto wait = [&](double seconds) { _wait(std::chrono::milliseconds(int(seconds * 1000)), stop); };
    if (!_pace || _pace->TryAcquireToken(_failFast, wait))
        return;
    throw MorvoClientException(
        fmt::format("{}{}",
                    state.retries ? "While attempting to retry a request error capacity could not be obtained"
                                  : "The initial request cannot be attempted because capacity could not be obtained",
                    _failFast ? ". The client is configured to fail fast and there is insufficent capacity to attempt "
                                "the request."
                              : ". There is insufficent capacity to attempt the request after attempting to obtain "
                                "capacity multiple times."));
}

bool RetryPolicy::Retry(RetryState& state, const std::exception& failure)
{
    if (state.retries >= maxRetries)
        return false;
    const auto* refusal = dynamic_cast<const MorvoServiceException*>(&failure);
    const bool isClockSkew = refusal && CorrectClockSkew::Learn(_endpoint, *refusal, state.answerDate);
    if (!isClockSkew && !RetryForException(state, failure))
        return false;

    state.lastCapacity = IsServiceTimeout(refusal) ? Capacity::Timeout : Capacity::Retry;
    if (_pace)
        _pace->UpdateClientSendingRate(IsThrottling(refusal));
    if (isClockSkew || !_budget)
        return true;
    const int cost = Cost(state.lastCapacity);
    int left = *_budget;
    while (left >= cost)
        if (_budget->compare_exchange_weak(left, left - cost))
            return true;
    return false;
}

bool RetryPolicy::RetryForException(RetryState& state, const std::exception& failure) const
{
    const auto* refusal = dynamic_cast<const MorvoServiceException*>(&failure);
    if (IsThrottling(refusal) || IsTransient(failure, refusal) || IsServiceTimeout(refusal))
        return true;
    if (!refusal || refusal->statusCode != 421 || state.hasTriedAnotherEndpoint)
        return false;
    return state.hasTriedAnotherEndpoint = true;
}

std::chrono::milliseconds RetryPolicy::Delay(int retries)
{
    const double delay = _mode == RequestRetryMode::Legacy
                             ? std::min(std::pow(4, retries) * 100, 30'000.0)
                             : std::min(Jitter() * std::pow(2, retries - 1) * 1000, 20'000.0);
    return std::chrono::milliseconds(int(delay));
}

void RetryPolicy::NotifySuccess(const RetryState& state)
{
    if (_pace)
        _pace->UpdateClientSendingRate(false);
    if (!_budget)
        return;
    int left = *_budget;
    while (!_budget->compare_exchange_weak(left, std::min(left + Cost(state.lastCapacity), fullBudget)))
        ;
}

int RetryPolicy::Cost(Capacity capacity) const
{
    switch (capacity)
    {
    case Capacity::Timeout:
        return _mode == RequestRetryMode::Legacy ? 5 : 10;
    case Capacity::Retry:
        return 5;
    default:
        return 1;
    }
}
