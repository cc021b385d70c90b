#include "backend/sdk/util/text/Text.h"

#include "backend/sdk/util/Failure.h"

#include <algorithm>
#include <boost/algorithm/hex.hpp>
#include <fmt/ranges.h>
#include <openssl/evp.h>

namespace Morvo
{
namespace
{
// Not those of the C library, which follow the process's locale.
char UpperOf(char c)
{
    return c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c;
}

char LowerOf(char c)
{
    return c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
}

bool IsWhiteSpace(char c)
{
    return c == ' ' || (c >= '\t' && c <= '\r');
}
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return UpperOf(x) == UpperOf(y); });
}

bool EndsWithIgnoringCase(std::string_view text, std::string_view end)
{
    return text.size() >= end.size() && EqualsIgnoringCase(text.substr(text.size() - end.size()), end);
}

bool LessIgnoringCase::operator()(std::string_view a, std::string_view b) const
{
    using Byte = unsigned char;
    return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                        [](char x, char y) { return Byte(UpperOf(x)) < Byte(UpperOf(y)); });
}

std::string ToLower(std::string_view text)
{
    std::string lower(text);
    std::transform(text.begin(), text.end(), lower.begin(), LowerOf);
    return lower;
}

std::string ToUpper(std::string_view text)
{
    std::string upper(text);
    std::transform(text.begin(), text.end(), upper.begin(), UpperOf);
    return upper;
}

std::string_view Trim(std::string_view text)
{
    while (!text.empty() && IsWhiteSpace(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && IsWhiteSpace(text.back()))
        text.remove_suffix(1);
    return text;
}

std::vector<std::string> Split(std::string_view text, char separator)
{
    std::vector<std::string> pieces;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
    return pieces;
}

std::string Join(const std::vector<std::string>& items, std::string_view separator)
{
    return fmt::format("{}", fmt::join(items, separator));
}

std::string CompressSpaces(std::string_view text)
{
    std::string compressed;
    for (const char c : text)
        if (!IsWhiteSpace(c))
            compressed += c;
        else if (!compressed.ends_with(' '))
            compressed += ' ';
    return compressed;
}

std::string ToHex(std::string_view bytes, bool lowercase)
{
    const std::string hex = boost::algorithm::hex(std::string(bytes));
    return lowercase ? ToLower(hex) : hex;
}

std::string HexStringToBytes(std::string_view hex)
{
    if (hex.empty() || hex.size() % 2)
        throw ArgumentOutOfRangeException("hex");
    if (hex.find_first_not_of("0123456789abcdefABCDEF") != hex.npos)
        throw FormatException("The text is not hexadecimal");
    return boost::algorithm::unhex(std::string(hex));
}

std::string ToBase64(std::string_view bytes)
{
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(std::size_t(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                                            reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()))));
    return text;
}

std::string FromBase64(std::string_view text)
{
    std::string digits(text);
    std::erase_if(digits, IsWhiteSpace);
    const std::size_t padding = digits.size() - std::min(digits.find('='), digits.size());
    std::string bytes(digits.size() / 4 * 3, '\0');
    if (digits.size() % 4 || padding > 2 || (padding && !digits.ends_with('=')) ||
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                        reinterpret_cast<const unsigned char*>(digits.data()), int(digits.size())) != int(bytes.size()))
        throw FormatException("The text is not Base64");
    bytes.resize(bytes.size() - padding);
    return bytes;
}

bool IsBidiControlChar(char32_t character)
{
    return character == 0x200E || character == 0x200F || (character >= 0x202A && character <= 0x202E);
}

bool HasBidiControlCharacters(std::string_view text)
{
    constexpr std::string_view lead = "\xE2\x80"; // of U+2000 to U+203F
    for (std::size_t at = text.find(lead); at != text.npos && at + 2 < text.size(); at = text.find(lead, at + 2))
        if (IsBidiControlChar(0x2000 + (static_cast<unsigned char>(text[at + 2]) ^ 0x80)))
            return true;
    return false;
}

std::optional<bool> TryParseBool(std::string_view text)
{
    const std::string word = ToLower(Trim(text));
    return word == "true" || word == "false" ? std::optional(word == "true") : std::nullopt;
}
}
