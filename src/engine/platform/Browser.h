#pragma once

#include <string>

class Browser
{
public:
    /// Shows a page of the web in the player's own browser. Other addresses than https ones are refused.
    static void Open(const std::string& address);
};
