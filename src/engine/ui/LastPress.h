#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Input.h"

#include <glm/geometric.hpp>

/// Tells a second click from a new one. What the first has opened, closed or taken away may leave something else under
/// the pointer, and that wasn't meant.
class LastPress
{
public:
    static constexpr float DoubleClickSeconds = 0.5f; // the slowest of most desktops

    void Remember()
    {
        _time = Clock::realTime;
        _pixel = Input::Pointer();
    }
    bool IsFollowedAtOnce() const { return IsFollowedAtOnce(Input::Pointer()); }
    bool IsFollowedAtOnce(glm::vec2 pixel) const
    {
        const double since = Clock::realTime - _time;
        return since >= 0 && since < double(DoubleClickSeconds) && IsNear(pixel);
    }
    /// The pointer is still, or again, where it was.
    bool IsHere() const { return IsNear(Input::Pointer()); }

private:
    bool IsNear(glm::vec2 pixel) const
    {
        constexpr float pixels = 20;
        return glm::distance(pixel, _pixel) < pixels;
    }

    double _time = -1;
    glm::vec2 _pixel{0};
};
