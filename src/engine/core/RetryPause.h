#pragma once

#include "engine/core/Clock.h"

/// Keeps what may be refused from being tried again in every frame.
class RetryPause
{
public:
    bool IsOver() const { return Clock::realTime >= _end; }
    void Begin(double seconds = 1) { _end = Clock::realTime + seconds; }
    void End() { _end = 0; }

private:
    double _end = 0;
};
