#pragma once

#include "engine/core/Input.h"
#include "engine/platform/Screen.h"

#include <glm/geometric.hpp>

/// A hand moves the mouse a little while it clicks, and an unsure one more. Until a press has gone further than that it
/// stays where it began, so that it is a click and no drag.
class SteadyHand
{
public:
    InputState Steady(InputState input)
    {
        const float tremor = Screen::Size().y / 55;
        if (input.isDown && !_isDown)
        {
            _pressedAt = input.pointer;
            _isStill = true;
        }
        _isStill = _isStill && glm::distance(input.pointer, _pressedAt) <= tremor;
        if (_isStill && (input.isDown || _isDown)) // also in the frame in which it lets go
            input.pointer = _pressedAt;
        _isDown = input.isDown;
        return input;
    }

private:
    glm::vec2 _pressedAt{0};
    bool _isDown = false, _isStill = false;
};
