/*
 * Fill walks the text once, copying plain letters and replacing each place in braces with the
 * value at that index, written out by Show. The pattern after the colon decides how: an empty one
 * gives the plain text, one with a bar picks a word, and one made of digit signs goes to
 * WithDigits. A broken place ends the walk without a result, so no half-filled text gets out.
 */
#include "ui/binding/texts/TextFormat.h"

#include "engine/core/NumberText.h"
#include <cmath>

namespace
{
std::string WithDigits(double number, std::string_view pattern)
{
    const std::size_t point = std::min(pattern.find_first_of(".,"), pattern.size());
    const auto digits = std::size_t(std::count(pattern.begin(), pattern.begin() + std::ptrdiff_t(point), '0'));
    const int decimals = int(pattern.size() - std::min(point + 1, pattern.size()));
    const double scale = std::pow(10, decimals);
    const double rounded = std::round(number * scale) / scale; // halves away from zero
    std::string text = fmt::format("{:.{}f}", std::abs(rounded), decimals);
    // Pattern and text have equally many decimals here, so both can be read from the right in
    // step: 2.50 under "0.0#" loses one zero and becomes 2.5.
    for (std::size_t at = pattern.size(); at-- > point && pattern[at] == '#' && text.back() == '0';)
        text.pop_back();
    if (text.back() == '.')
        text.pop_back();
    const std::size_t whole = std::min(text.find('.'), text.size());
    if (whole < text.size())
        text[whole] = pattern[point];
    // Without a '0' before the point, a lone leading zero goes: 0.5 under "#.0" becomes .5, and 0
    // under "#" becomes empty.
    if (digits == 0 && text[0] == '0')
        text.erase(0, whole);
    else if (whole < digits)
        text.insert(0, digits - whole, '0');
    // The sign is added last so that padding stays behind it: -7 under "00" gives -07. What rounds
    // to zero gets no sign.
    return rounded < 0 ? "-" + text : text;
}

std::string Show(const Value& value, std::string_view pattern, TextFormat::Plurals plurals)
{
    const std::optional<double> number = value.Number();
    if (pattern.empty())
        return value.ToText();
    if (const std::size_t choice = pattern.find('|'); choice != std::string_view::npos)
    {
        if (plurals == TextFormat::Plurals::Keep)
            return std::string(pattern);
        const bool isOne = number && std::abs(*number) == 1;
        // The last word also serves values that aren't numbers; -1 counts as one.
        return std::string(isOne ? pattern.substr(0, choice) : pattern.substr(pattern.rfind('|') + 1));
    }
    const bool isNumeric = pattern.find_first_not_of("0#.,") == std::string_view::npos;
    return number && isNumeric ? WithDigits(*number, pattern) : value.ToText();
}
}

std::optional<std::string> TextFormat::Fill(std::string_view text, const std::vector<Value>& values, Plurals plurals)
{
    std::string filled;
    for (std::size_t at = 0; at < text.size(); ++at)
    {
        const char letter = text[at];
        const bool isDoubled = at + 1 < text.size() && text[at + 1] == letter;
        if (letter != '{' && letter != '}')
        {
            filled += letter;
            continue;
        }
        // Must come before the search for a place, so that "{{0}}" yields "{0}" and not a value.
        if (isDoubled)
        {
            filled += letter;
            ++at;
            continue;
        }
        const std::size_t end = text.find('}', at);
        if (letter == '}' || end == std::string_view::npos)
            return {};
        const std::string_view place = text.substr(at + 1, end - at - 1);
        const std::size_t colon = std::min(place.find(':'), place.size());
        const auto index = ParseNumber<std::size_t>(place.substr(0, colon));
        if (!index || *index >= values.size())
            return {};
        filled += Show(values[*index], place.substr(std::min(colon + 1, place.size())), plurals);
        at = end;
    }
    return filled;
}
