/*
 * Turns a dotted version text into an int. Two results compare in the order of their versions only
 * if both have equally many components: "1.2" is 102 and so less than "1.1.9", which is 10109.
 */
#pragma once

#include <cstdint>
#include <limits>
#include <stdexcept>
#include <string>
#include <string_view>

/// A version as one number, two digits for each of its components: "1.2.3" is 10203. Throws when it doesn't fit.
constexpr int VersionAsNumber(std::string_view version)
{
    constexpr std::size_t maxDigitsPerVersionComponent = 2;
    std::int64_t number = 0;
    // The bound includes size(), so a dot at the end adds an empty component worth 0: "1." is 100.
    for (std::size_t begin = 0; begin <= version.size();)
    {
        const std::string_view component = version.substr(begin, version.find('.', begin) - begin);
        begin += component.size() + 1;
        if (component.size() > maxDigitsPerVersionComponent)
            throw std::invalid_argument("Each component of the version is not allowed to have more than 2 digits.");
        int value = 0;
        for (const char digit : component)
            value = value * 10 + (digit - '0');
        number = number * 100 + value;
        // Compared with the limit of int after each component, so that the 64-bit number can't
        // overflow in the next round.
        if (component.find_first_not_of("0123456789") != component.npos || number > std::numeric_limits<int>::max())
            throw std::invalid_argument("Failed to parse version string: " + std::string(version));
    }
    return int(number);
}
