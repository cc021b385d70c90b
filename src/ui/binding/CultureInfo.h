#pragma once

#include <string>

/// How a language writes.
struct CultureInfo
{
    std::string Name; // "de", "tr-TR"

    std::string ToUpper(std::string text) const;
    std::string ToLower(std::string text) const;
};
