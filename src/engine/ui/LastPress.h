#pragma once

#include <glm/vec2.hpp>

class Component;

/// The last press, wherever it was. Who clicks twice means both for what was there at first, not for what the first has
/// opened, closed or taken away.
class LastPress
{
public:
    static constexpr float DoubleClickSeconds = 0.5f; // the slowest of most desktops

    /// It is the second half of a double-click. A third click is a new one.
    static bool IsSecondClick();
    /// A press there would be one now.
    static bool AwaitsSecondClick(glm::vec2 pixel);
    /// It was on the interface, or on what a click there has uncovered just now.
    static bool IsForInterface();
    /// The pointer is still, or again, where it was.
    static bool IsHere();

    /// When it was. While a press is told it is still the one before.
    static double Time();
    /// How long nothing has been held since.
    static double SecondsOfRest();

    // ---- For who finds what is pressed: the pointer in the interface, the board's touch in the world

    /// One begins, and is judged by the one before.
    static void Begin(bool isOnInterface);
    /// Tells what it has met: none is nothing that answers. False for what a double-click's first half didn't mean.
    static bool IsMeantFor(const Component* thing);
    /// It was told, and is the last one from now on.
    static void Remember();
    static void End();
};
