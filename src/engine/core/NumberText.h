#pragma once

#include <charconv>
#include <optional>
#include <string_view>

/// None unless the whole text is a number that fits.
template<class Number>
std::optional<Number> ParseNumber(std::string_view text)
{
    Number number{};
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
    return failure == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}
