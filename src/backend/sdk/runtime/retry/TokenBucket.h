#pragma once

#include <functional>
#include <mutex>

namespace Morvo
{
/// Limits how often a client sends, once the service has complained: the pace falls by a third with each complaint and
/// grows back along a cubic curve.
class TokenBucket
{
public:
    TokenBucket();

    /// `wait` takes seconds. False when there was no turn, at once with `failFast` and after many waits without it.
    bool TryAcquireToken(bool failFast, const std::function<void(double)>& wait);

    void UpdateClientSendingRate(bool isThrottling);

private:
    void Refill(double now);
    void MeasureRate(double now);
    void SetRate(double rate, double now);

    std::mutex _lock;
    bool _enabled = false; // until the first complaint everybody may send
    double _fillRate = 0;
    double _maxCapacity = 0;
    double _currentCapacity = 0;
    double _lastRefill;

    double _measuredRate = 0;
    double _lastRateBucket;
    int _requestCount = 0;

    double _lastMaxRate = 0;
    double _lastThrottleTime;
    double _timeWindow = 0;
};
}
