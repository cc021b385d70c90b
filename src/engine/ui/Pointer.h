#pragma once

#include "engine/core/PerGame.h"
#include "engine/core/Ref.h"

#include <glm/vec2.hpp>
#include <limits>
#include <vector>

class Graphic;
class SceneObject;

/// Where the pointer meets the interface.
class Pointer
{
public:
    /// Touch targets under a pixel, the topmost first. What a group lets through, or awaits destruction, is not there.
    static std::vector<Graphic*> HitsAt(glm::vec2 pixel);
    static bool IsOverInterface(glm::vec2 pixel);

    /// When anything was pressed last, also in the world. While a press is told it is the one before.
    static double PressedAt() { return _pressedAt; }

    /// The press that is told, or has just ended, is the second half of a double-click.
    static bool IsSecondClick() { return *_isSecondClick; }
    /// A press there would be one now.
    static bool AwaitsSecondClick(glm::vec2 pixel);

    /// Tells the interface what this frame's input does to it.
    static void Process();

private:
    static inline PerGame<double> _pressedAt{std::numeric_limits<double>::lowest()};
    static inline PerGame<bool> _isSecondClick{false};
    static void Collect(const SceneObject& object, glm::vec2 pixel, std::vector<Graphic*>& hits);
};
