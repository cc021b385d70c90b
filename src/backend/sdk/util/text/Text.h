#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Morvo
{
// Bytes are kept in strings throughout the SDK; texts are UTF-8.

bool EqualsIgnoringCase(std::string_view a, std::string_view b);
bool EndsWithIgnoringCase(std::string_view text, std::string_view end);

/// The order of maps whose keys ignore case: as if both were written in capitals.
struct LessIgnoringCase
{
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
std::string_view Trim(std::string_view text);

/// Empty pieces are kept.
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& items, std::string_view separator = ", ");

/// Every run of white space becomes one blank.
std::string CompressSpaces(std::string_view text);

std::string ToHex(std::string_view bytes, bool lowercase);
inline std::string BytesToHexString(std::string_view bytes)
{
    return ToHex(bytes, false);
}
std::string HexStringToBytes(std::string_view hex);

std::string ToBase64(std::string_view bytes);
/// Throws FormatException.
std::string FromBase64(std::string_view text);

/// Marks that turn the direction of writing, by which a path can look like another.
bool IsBidiControlChar(char32_t character);
bool HasBidiControlCharacters(std::string_view text);

/// None unless the whole text, blanks around it aside, is a number that fits.
template<class Number>
std::optional<Number> TryParseNumber(std::string_view text)
{
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number number{};
    const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
    return failure == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

/// "true" or "false" in any case.
std::optional<bool> TryParseBool(std::string_view text);
}
