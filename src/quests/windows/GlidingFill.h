#pragma once

#include "engine/core/Clock.h"
#include "engine/ui/Image.h"

/// Lets a bar glide to a new value. A bar that is missing is passed over.
class GlidingFill
{
public:
    void Set(Image* bar, float value)
    {
        _secondsLeft = 0;
        if (bar)
            bar->fillAmount = std::clamp(value, 0.f, 1.f);
    }
    void GlideTo(float value)
    {
        _target = std::clamp(value, 0.f, 1.f);
        _secondsLeft = 0.25f;
    }
    /// Once a frame.
    void Advance(Image* bar)
    {
        if (!bar || _secondsLeft <= 0)
            return;
        bar->fillAmount += (_target - bar->fillAmount) * std::min(1.f, Clock::realFrameTime / _secondsLeft);
        _secondsLeft -= Clock::realFrameTime;
    }

private:
    float _target = 0, _secondsLeft = 0;
};
