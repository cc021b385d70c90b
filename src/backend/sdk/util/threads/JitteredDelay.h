#pragma once

#include <algorithm>
#include <chrono>
#include <random>

namespace Morvo
{
/// Pauses that double, each with a little chance added, so that many callers don't come back at once.
class JitteredDelay
{
public:
    using Milliseconds = std::chrono::milliseconds;

    JitteredDelay(Milliseconds baseIncrement, Milliseconds variance) : _next(baseIncrement), _variance(variance) {}

    Milliseconds Next()
    {
        std::random_device chance;
        const Milliseconds pause = _next + Milliseconds(chance() % (_variance.count() + 1));
        _next = std::min<Milliseconds>(_next * 2, std::chrono::seconds(30));
        return pause;
    }

private:
    Milliseconds _next;
    Milliseconds _variance;
};
}
