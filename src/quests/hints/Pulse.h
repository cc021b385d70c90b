#pragma once

#include <algorithm>

/// The growing and shrinking of what wants a tap. It rests for one frame at either end.
class Pulse
{
public:
    /// The factor of its size. `halfTime` is the time of one way.
    float Advance(float seconds, float halfTime, float fullScale)
    {
        if (isPulsingUp ? _counter < halfTime : _counter > 0)
            _counter += isPulsingUp ? seconds : -seconds;
        else
        {
            _counter = isPulsingUp ? halfTime : 0;
            isPulsingUp = !isPulsingUp;
        }
        return 1 + (fullScale - 1) * (halfTime > 0 ? std::clamp(_counter / halfTime, 0.f, 1.f) : 0);
    }

private:
    float _counter = 0;
    bool isPulsingUp = true;
};
