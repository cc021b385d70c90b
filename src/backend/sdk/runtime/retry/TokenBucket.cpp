#include "backend/sdk/runtime/retry/TokenBucket.h"

#include "backend/sdk/util/Time.h"

#include <cmath>

namespace Morvo
{
namespace
{
constexpr double minFillRate = 0.5;
constexpr double minCapacity = 1;
constexpr double beta = 0.7;
constexpr double scale = 0.4;
constexpr double smoothing = 0.8;
constexpr int maxAttempts = 14;

double Now()
{
    return std::chrono::duration<double>(UtcNow() - epochStart).count();
}
}

TokenBucket::TokenBucket()
    : _lastRefill(Now()), _lastRateBucket(std::floor(_lastRefill)), _lastThrottleTime(_lastRefill)
{
}

bool TokenBucket::TryAcquireToken(bool failFast, const std::function<void(double)>& wait)
{
    std::unique_lock guard(_lock);
    for (int attempt = 1; _enabled; ++attempt)
    {
        Refill(Now());
        if (_currentCapacity >= 1)
        {
            _currentCapacity -= 1;
            break;
        }
        if (failFast || attempt == maxAttempts)
            return false;
        const double pause = (1 - _currentCapacity) / _fillRate;
        guard.unlock();
        wait(pause);
        guard.lock();
    }
    return true;
}

void TokenBucket::UpdateClientSendingRate(bool isThrottling)
{
    std::scoped_lock guard(_lock);
    const double now = Now();
    MeasureRate(now);
    double rate;
    if (isThrottling)
    {
        const double used = _enabled ? std::min(_measuredRate, _fillRate) : _measuredRate;
        _lastMaxRate = used;
        _timeWindow = std::cbrt(_lastMaxRate * (1 - beta) / scale);
        _lastThrottleTime = now;
        rate = used * beta;
        _enabled = true;
    }
    else
    {
        _timeWindow = std::cbrt(_lastMaxRate * (1 - beta) / scale);
        rate = scale * std::pow(now - _lastThrottleTime - _timeWindow, 3) + _lastMaxRate;
    }
    SetRate(std::min(rate, 2 * _measuredRate), now);
}

void TokenBucket::Refill(double now)
{
    _currentCapacity = std::min(_maxCapacity, _currentCapacity + (now - _lastRefill) * _fillRate);
    _lastRefill = now;
}

void TokenBucket::MeasureRate(double now)
{
    const double bucket = std::floor(now * 2) / 2;
    ++_requestCount;
    if (bucket <= _lastRateBucket)
        return;
    const double rate = _requestCount / (bucket - _lastRateBucket);
    _measuredRate = rate * smoothing + _measuredRate * (1 - smoothing);
    _requestCount = 0;
    _lastRateBucket = bucket;
}

void TokenBucket::SetRate(double rate, double now)
{
    Refill(now);
    _fillRate = std::max(rate, minFillRate);
    _maxCapacity = std::max(rate, minCapacity);
    _currentCapacity = std::min(_currentCapacity, _maxCapacity);
}
}
