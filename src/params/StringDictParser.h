#pragma once

#include "engine/core/OrderedMap.h"

#include <string>
#include <string_view>

/// Reads "key:value|key:value" into a map that keeps the order.
class StringDictParser
{
public:
    /// Throws std::invalid_argument at the first piece that is wrong.
    static OrderedMap<std::string, std::string> ParseStringString(std::string_view text);
};
