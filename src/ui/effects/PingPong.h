#pragma once

/// Runs from 0 to 1 and back, over and over.
class PingPong
{
public:
    /// `cycleSpeed` is the time of one way.
    float Advance(float seconds, float cycleSpeed)
    {
        const float part = cycleSpeed > 0 ? _counter / cycleSpeed : 0;
        if (part >= 1)
            _isCountingUp = false;
        else if (part <= 0)
            _isCountingUp = true;
        _counter += _isCountingUp ? seconds : -seconds;
        return part < 0 ? 0 : part > 1 ? 1 : part;
    }

private:
    float _counter = 0;
    bool _isCountingUp = true;
};
