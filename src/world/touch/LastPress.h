#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Input.h"

#include <glm/geometric.hpp>

/// Tells a second click from a new one. What the first has opened, closed or taken away may leave something else under
/// the pointer, and that wasn't meant.
class LastPress
{
public:
    void Remember()
    {
        _time = Clock::realTime;
        _pixel = Input::Pointer();
    }
    bool IsFollowedAtOnce() const
    {
        constexpr double seconds = 0.35;
        const double since = Clock::realTime - _time;
        return since >= 0 && since < seconds && IsHere();
    }
    /// The pointer is still, or again, where it was.
    bool IsHere() const
    {
        constexpr float pixels = 20;
        return glm::distance(Input::Pointer(), _pixel) < pixels;
    }

private:
    double _time = -1;
    glm::vec2 _pixel{0};
};
