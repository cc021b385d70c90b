/*
 * Cuts a text after the first secret's name that is followed by a value, and leaves other texts
 * whole.
 */
#include "reports/crashes/WithoutSecrets.h"

#include <algorithm>

std::string WithoutSecrets(std::string text)
{
    // Lowered byte by byte, so a position found here is also valid in the text itself.
    std::string lower = text;
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return char(std::tolower(c)); });

    std::size_t cut = std::string::npos;
    for (const std::string_view name : {"token", "receipt", "secret", "password", "authorization", "apikey"})
        for (std::size_t at = lower.find(name); at != std::string::npos; at = lower.find(name, at + 1))
        {
            // Quotes, backslashes and spaces may stand between name and sign: {"apiKey": "x1"}
            // becomes {"apiKey (withheld), while "token expired" has no sign and stays.
            const std::size_t sign = lower.find_first_not_of("\\\"' ", at + name.size());
            if (sign != std::string::npos && std::string_view(":=%").find(lower[sign]) != std::string_view::npos)
                cut = std::min(cut, at + name.size());
        }
    return cut == std::string::npos ? text : text.substr(0, cut) + " (withheld)";
}
