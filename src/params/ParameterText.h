#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The small texts in which tables keep structured values: "gold:150", "0:30:0".
class ParameterText
{
public:
    static std::string_view Trim(std::string_view text);
    /// Empty pieces stay.
    static std::vector<std::string_view> Split(std::string_view text, char separator);
    /// A decimal number with an optional sign, white space around it allowed; none for anything else.
    static std::optional<int> ToInt(std::string_view text);
    static std::optional<std::int64_t> ToLong(std::string_view text);
    static std::optional<float> ToDecimal(std::string_view text);
    /// "tomato:3" as name and number. Further pieces don't count.
    static std::pair<std::string_view, std::optional<int>> ToNumbered(std::string_view text);
};
