/*
 * Runs Parse with both parts copied unchanged, so inner white space stays.
 */
#include "params/StringDictParser.h"

OrderedMap<std::string, std::string> StringDictParser::ParseStringString(std::string_view text)
{
    const auto asItIs = [](std::string_view part) { return std::string(part); };
    return Parse(text, asItIs, asItIs);
}
