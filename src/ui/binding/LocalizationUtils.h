#pragma once

#include <string>

/// Upper and lower case as the player's language has it.
class LocalizationUtils
{
public:
    static std::string ToUpperWithLocale(const std::string& text);
    static std::string ToLowerWithLocale(const std::string& text);
};
