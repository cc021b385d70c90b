#pragma once

#include <functional>

class Battery
{
public:
    /// From 0 to 1; negative when the device has none. It asks the hardware, which may take a moment.
    static float Level();

    /// Replaces the device's battery, for tests.
    static inline std::function<float()> source;
};
