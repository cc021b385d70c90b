#include "params/StringDictParser.h"

#include "params/ParameterText.h"

#include <stdexcept>

OrderedMap<std::string, std::string> StringDictParser::ParseStringString(std::string_view text)
{
    OrderedMap<std::string, std::string> map;
    text = ParameterText::Trim(text);
    if (text.empty())
        return map;
    for (const std::string_view piece : ParameterText::Split(text, '|'))
    {
        const auto parts = ParameterText::Split(piece, ':');
        if (parts.size() != 2)
            throw std::invalid_argument("string not properly delimited with one :");
        const std::string key(parts[0]);
        if (map.contains(key))
            throw std::invalid_argument("string contains two duplicate keys");
        map[key] = parts[1];
    }
    return map;
}
