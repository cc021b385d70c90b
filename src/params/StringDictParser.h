/*
 * Splits a text at | into pieces and each piece at : into key and value, which the caller's two
 * functions convert. Their return types determine the map's types.
 */
#pragma once

#include "engine/core/OrderedMap.h"
#include "params/ParameterText.h"

#include <stdexcept>

/// Reads "key:value|key:value" into a map that keeps the order. Throws std::invalid_argument at the first piece that is
/// wrong.
class StringDictParser
{
public:
    template<class ParseKey, class ParseValue>
    static auto Parse(std::string_view text, const ParseKey& parseKey, const ParseValue& parseValue)
    {
        OrderedMap<decltype(parseKey(text)), decltype(parseValue(text))> map;
        text = ParameterText::Trim(text);
        if (text.empty())
            return map;
        for (const std::string_view piece : ParameterText::Split(text, '|'))
        {
            const auto parts = ParameterText::Split(piece, ':');
            // Exactly two parts: "a" gives one and "a:b:c" three, and a | at the end adds an empty
            // piece that fails here too.
            if (parts.size() != 2)
                throw std::invalid_argument("string not properly delimited with one :");
            const auto key = parseKey(parts[0]);
            // Compares parsed keys, so two spellings that parse alike count as duplicates.
            if (map.contains(key))
                throw std::invalid_argument("string contains two duplicate keys");
            map[key] = parseValue(parts[1]);
        }
        return map;
    }

    static OrderedMap<std::string, std::string> ParseStringString(std::string_view text);
};
