/*
 * Turns spans of time into short localized texts and a table's text into seconds, swaps the
 * application's two store names, and hashes names. The formatters hand on to each other: the ones
 * with days fall back to ToHMSString when there is no day to show, and that one falls back to
 * seconds alone.
 */
#include "frame/util/StringUtils.h"

#include "engine/core/Rounding.h"
#include "ui/binding/StringExtensions.h"

#include "params/ParameterText.h"
#include <boost/algorithm/string/replace.hpp>
#include <cmath>

namespace
{
std::string Seconds(TimeSpan span)
{
    // Rounded up, so a countdown with 0.2 seconds left still reads "1s" and not "0s".
    return StringExtensions::GetLocalizedString("{0}s", ToWhole(std::ceil(span.TotalSeconds())));
}

constexpr std::string_view androidID = "com.tindlevark.gorm", iosID = "com.tindlevark.gormsl";
}

std::int64_t StringUtils::DHMToSeconds(std::string_view text)
{
    constexpr std::int64_t lengths[] = {86400, 3600, 60};
    const auto parts = ParameterText::Split(text, ':');
    // Exactly three parts are needed: "1:2:30" gives 86400 + 7200 + 1800 = 95400, while "2:30"
    // gives 0.
    if (parts.size() != std::size(lengths))
        return 0;
    std::int64_t seconds = 0;
    for (std::size_t i = 0; i < parts.size(); ++i)
    {
        const auto number = ParameterText::ToLong(parts[i]);
        std::int64_t length = 0;
        // A part that isn't a number, or a product or sum beyond 64 bits, makes the whole text
        // count as 0, not just that part.
        if (!number || __builtin_mul_overflow(*number, lengths[i], &length) ||
            __builtin_add_overflow(seconds, length, &seconds))
            return 0;
    }
    return seconds;
}

std::string StringUtils::ToHMSString(TimeSpan span)
{
    if (span.Hours() > 0)
        return StringExtensions::GetLocalizedString("{0}h {1}m", span.Hours(), span.Minutes());
    if (span.Minutes() > 0)
        return StringExtensions::GetLocalizedString("{0}m {1}s", span.Minutes(), span.Seconds());
    return Seconds(span);
}

std::string StringUtils::ToDHMSString(TimeSpan span)
{
    if (span.Days() >= 1)
        return StringExtensions::GetLocalizedString("{0}d {1}h", span.Days(), span.Hours());
    return ToHMSString(span);
}

std::string StringUtils::ToDHMSStringFull(TimeSpan span)
{
    if (span.Days() >= 1)
        return StringExtensions::GetLocalizedString("{0}d {1}h {2}m {3}s", span.Days(), span.Hours(), span.Minutes(),
                                                    span.Seconds());
    if (span.Hours() > 0)
        return StringExtensions::GetLocalizedString("{0}h {1}m {2}s", span.Hours(), span.Minutes(), span.Seconds());
    return ToHMSString(span);
}

std::string StringUtils::ToHMSStringConditional(TimeSpan span)
{
    std::string text;
    const auto add = [&](const char* format, int amount)
    {
        // The space goes only between parts, so a span below one second gives an empty text.
        if (amount > 0)
            text += (text.empty() ? "" : " ") + StringExtensions::GetLocalizedString(format, amount);
    };
    add("{0}h", span.Hours());
    add("{0}m", span.Minutes());
    add("{0}s", span.Seconds());
    return text;
}

std::string StringUtils::ToAndroidBundleID(const std::string& text)
{
    return boost::replace_all_copy(text, iosID, androidID);
}

std::string StringUtils::ToIOSBundleID(const std::string& text)
{
    return boost::replace_all_copy(text, androidID, iosID);
}

std::int32_t StringUtils::StringHash(std::string_view text)
{
    std::uint32_t halves[] = {5381, 5381};
    // Characters at even places feed the first half, those at odd places the second; a zero
    // character ends the text. The arithmetic is unsigned because it is meant to wrap around. For
    // "a" the first half becomes 5381 * 33 ^ 97 = 177604.
    for (std::size_t i = 0; i < text.size() && text[i] != 0; ++i)
        halves[i % 2] = (halves[i % 2] * 33) ^ std::uint8_t(text[i]);
    return std::int32_t(halves[0] + halves[1] * 1566083941u);
}
