#pragma once

#include <string>

/// The machine on which the game runs.
class Device
{
public:
    /// As its maker calls it; "unknown" when the system doesn't tell.
    static const std::string& Model();
};
