#pragma once

#include "engine/core/Value.h"

#include <string>
#include <vector>

/// The way in which every text reaches the player: the English text is the key.
///
///     StringExtensions::GetLocalizedString("Make {0} {0:item|items}.", count)
class StringExtensions
{
public:
    static std::string GetLocalizedString(const std::string& key);
    static std::string GetLocalizedString(const std::string& key, const std::vector<Value>& parameters);
    template<class... Args>
    requires(sizeof...(Args) > 0) static std::string GetLocalizedString(const std::string& key, const Args&... args)
    {
        return GetLocalizedString(key, std::vector<Value>{Value(args)...});
    }
};
