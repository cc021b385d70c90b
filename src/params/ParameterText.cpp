/*
 * Cuts and converts short texts from the tables. Trim and Split return views into the caller's
 * text, which must outlive them, and the number methods go through ToNumber, which trims first.
 */
#include "params/ParameterText.h"

#include "engine/core/NumberText.h"

std::string_view ParameterText::Trim(std::string_view text)
{
    constexpr const char* whiteSpace = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(whiteSpace);
    // For " a b " the first is 1 and the last is 3, so three characters from 1 on remain.
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(whiteSpace) - first + 1);
}

std::vector<std::string_view> ParameterText::Split(std::string_view text, char separator)
{
    std::vector<std::string_view> pieces;
    std::size_t start = 0;
    for (std::size_t end; (end = text.find(separator, start)) != text.npos; start = end + 1)
        pieces.push_back(text.substr(start, end - start));
    // Runs even for an empty text, so the result has at least one piece; ToNumbered relies on that
    // for pieces[0].
    pieces.push_back(text.substr(start));
    return pieces;
}

namespace
{
template<class Number>
std::optional<Number> ToNumber(std::string_view text)
{
    text = ParameterText::Trim(text);
    // "+5" loses its plus; "+-5" keeps it, or it would pass as -5.
    if (text.starts_with('+') && text.size() > 1 && text[1] != '-')
        text.remove_prefix(1);
    return ParseNumber<Number>(text);
}
}

std::optional<int> ParameterText::ToInt(std::string_view text)
{
    return ToNumber<int>(text);
}

std::optional<std::int64_t> ParameterText::ToLong(std::string_view text)
{
    return ToNumber<std::int64_t>(text);
}

std::optional<float> ParameterText::ToDecimal(std::string_view text)
{
    return ToNumber<float>(text);
}

std::pair<std::string_view, std::optional<int>> ParameterText::ToNumbered(std::string_view text)
{
    const auto pieces = Split(text, ':');
    return {pieces[0], pieces.size() < 2 ? std::nullopt : ToInt(pieces[1])};
}
