/*
 * Percent-encodes text byte by byte, so a character of several bytes becomes several escapes.
 */
#include "engine/core/UrlText.h"

#include <fmt/format.h>

std::string PercentEncoded(std::string_view text)
{
    std::string encoded;
    for (const char c : text)
    {
        const bool isPlain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                             std::string_view("-._~").find(c) != std::string_view::npos;
        // Without the cast, a signed char could format as negative; byte 0xC3 gives "%C3".
        if (isPlain)
            encoded += c;
        else
            encoded += fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return encoded;
}
