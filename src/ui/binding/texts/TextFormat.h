#pragma once

#include "engine/core/Value.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Puts values into a text: "{0}" as it is, "{0:00}" as a number with two digits at least ("#" hides a zero),
/// "{0:0.0#}" or "{0:0,0#}" with one decimal or two, "{0:item|items}" as the word for one or for many. "{{" is a brace.
class TextFormat
{
public:
    /// Without words for many, as long as no language is known, the choice stands as it is written.
    enum class Plurals
    {
        Choose,
        Keep
    };

    /// None when the text is broken or asks for a value that isn't there.
    static std::optional<std::string> Fill(std::string_view text, const std::vector<Value>& values,
                                           Plurals plurals = Plurals::Choose);
};
