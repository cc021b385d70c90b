/*
 * Turns instants into text and Unix numbers and back, and reads the clock that the settings
 * choose. Formatting cuts an instant to whole seconds, writes those in the C locale, and leaves
 * any fraction to the caller to append. Parsing works from the front of a view: date and time
 * first, then the fraction, then the zone, each step removing or judging what the one before it
 * left.
 */
#include "backend/sdk/util/Time.h"

#include "backend/sdk/runtime/MorvoConfigs.h"
#include "backend/sdk/util/Failure.h"
#include "backend/sdk/util/text/Text.h"

#include <clocale>
#include <cmath>
#include <ctime>
#include <fmt/format.h>

namespace Morvo
{
namespace
{
namespace chrono = std::chrono;

locale_t PlainLocale()
{
    // Made once, on first use, and kept until the process ends, because every formatting and
    // parsing call shares it.
    static const locale_t locale = newlocale(LC_ALL_MASK, "C", nullptr);
    return locale;
}

std::string FormatSeconds(Instant time, const char* format)
{
    const std::time_t seconds = chrono::floor<chrono::seconds>(time).time_since_epoch().count();
    std::tm parts{};
    gmtime_r(&seconds, &parts);
    // A text that doesn't fit would make strftime_l return 0 and the result empty. The longest
    // form here, RFC 822, takes 29 characters.
    char text[64];
    return {text, strftime_l(text, sizeof text, format, &parts, PlainLocale())};
}

Duration FractionOf(Instant time)
{
    // Never negative, as floor rounds down before 1970 too: half a second before the epoch is
    // second -1 plus 5,000,000 ticks.
    return time - chrono::floor<chrono::seconds>(time);
}

/// Takes what the format describes off the front of the text.
std::optional<Instant> TakeInstant(std::string_view& text, const char* format)
{
    // strptime_l needs a terminating null, which a view may lack.
    const std::string whole(text);
    std::tm parts{};
    const char* rest = strptime_l(whole.c_str(), format, &parts, PlainLocale());
    // Months count from 0 and years from 1900 in std::tm. The check of the day refuses a 31
    // February, which strptime_l lets through.
    const auto day = chrono::year(parts.tm_year + 1900) / (parts.tm_mon + 1) / parts.tm_mday;
    if (!rest || !day.ok())
        return {};
    text.remove_prefix(std::size_t(rest - whole.c_str()));
    return chrono::sys_days(day) + chrono::seconds(parts.tm_hour * 3600 + parts.tm_min * 60 + parts.tm_sec);
}

Duration TakeFraction(std::string_view& text)
{
    if (!text.starts_with('.'))
        return {};
    const std::size_t end = std::min(text.find_first_not_of("0123456789", 1), text.size());
    std::string digits(text.substr(1, end - 1));
    // One digit for each decimal place of a tick: ".01" becomes 0100000, which is 100,000 ticks.
    // An eighth digit is dropped without rounding, and a lone dot counts as zero.
    digits.resize(7, '0');
    text.remove_prefix(end);
    return Duration(*TryParseNumber<int>(digits));
}

std::optional<Duration> ParseZone(std::string_view text)
{
    if (text.empty())
        return Duration();
    const std::string zone(text);
    std::tm parts{};
    // A failed parse gives null, which differs from the end as well, so one comparison refuses
    // both a bad zone and trailing text.
    if (strptime_l(zone.c_str(), "%z", &parts, PlainLocale()) != zone.c_str() + zone.size())
        return {};
    return chrono::seconds(parts.tm_gmtoff);
}
}

Instant GetUtcNow()
{
    return chrono::floor<Duration>(chrono::system_clock::now());
}

Instant UtcNow()
{
    return MorvoConfigs::Snapshot()->utcNowSource();
}

Instant CorrectedUtcNow()
{
    return UtcNow() + MorvoConfigs::Snapshot()->manualClockCorrection.value_or(Duration());
}

std::string FormatRFC822(Instant time)
{
    return FormatSeconds(time, "%a, %d %b %4Y %H:%M:%S GMT");
}

std::string FormatISO8601(Instant time)
{
    // The fraction is cut, not rounded: .9999999 prints as .999 and never has to carry into the
    // seconds already written.
    return fmt::format("{}.{:03}Z", FormatSeconds(time, "%4Y-%m-%dT%H:%M:%S"),
                       ConvertTimeSpanToMilliseconds(FractionOf(time)));
}

std::string FormatISO8601Exactly(Instant time)
{
    return fmt::format("{}.{:07}Z", FormatSeconds(time, "%4Y-%m-%dT%H:%M:%S"), FractionOf(time).count());
}

std::string FormatISO8601Basic(Instant time)
{
    return FormatSeconds(time, "%4Y%m%dT%H%M%SZ");
}

std::string FormatGeneral(Instant time)
{
    return FormatSeconds(time, "%m/%d/%4Y %H:%M:%S");
}

std::string FormatDuration(Duration span)
{
    // For -1.02:03:04 this is 93784: one day of 86400, then 26 hours % 24 = 2, 3 minutes and 4
    // seconds.
    const auto seconds = std::abs(chrono::duration_cast<chrono::seconds>(span).count());
    return fmt::format("{}{}{:02}:{:02}:{:02}", span < span.zero() ? "-" : "",
                       seconds >= 86400 ? fmt::format("{}.", seconds / 86400) : "", seconds / 3600 % 24,
                       seconds / 60 % 60, seconds % 60);
}

std::string GetFormattedTimestampRFC822(int minutesFromNow)
{
    return FormatRFC822(CorrectedUtcNow() + chrono::minutes(minutesFromNow));
}

std::string GetFormattedTimestampISO8601(int minutesFromNow)
{
    return FormatISO8601(CorrectedUtcNow() + chrono::minutes(minutesFromNow));
}

std::optional<Instant> TryParseExact(std::string_view text, const char* format)
{
    const auto time = TakeInstant(text, format);
    // Anything left over spoils the match. After a failure the text is untouched, and the time is
    // already none.
    return text.empty() ? time : std::nullopt;
}

std::optional<Instant> TryParseRFC822(std::string_view text)
{
    return TryParseExact(text, "%a, %d %b %Y %H:%M:%S GMT");
}

std::optional<Instant> TryParseInstant(std::string_view text)
{
    text = Trim(text);
    // The first format that fits decides, so longer forms must precede their own beginnings. With
    // the bare date first, "2024-03-05T07:08" would leave "T07:08" to be refused as a zone.
    for (const char* format :
         {"%Y-%m-%dT%H:%M:%S", "%Y-%m-%d %H:%M:%S", "%Y-%m-%dT%H:%M", "%Y%m%dT%H%M%S", "%m/%d/%Y %H:%M:%S", "%Y-%m-%d"})
        if (const auto time = TakeInstant(text, format))
        {
            const Duration fraction = TakeFraction(text);
            const auto offset = ParseZone(text);
            // The offset is how far local time is ahead of UTC, hence the minus: 12:00+02:00 is
            // 10:00 in UTC.
            return offset ? std::optional(*time + fraction - *offset) : std::nullopt;
        }
    return TryParseRFC822(text);
}

std::int64_t ConvertToUnixEpochSeconds(Instant time)
{
    return chrono::round<chrono::seconds>(GetTimeSpanInTicks(time)).count();
}

std::string ConvertToUnixEpochSecondsString(Instant time)
{
    return std::to_string(ConvertToUnixEpochSeconds(time));
}

double ConvertToUnixEpochSecondsDouble(Instant time)
{
    return double(chrono::round<chrono::milliseconds>(GetTimeSpanInTicks(time)).count()) / 1000;
}

std::int64_t ConvertTimeSpanToMilliseconds(Duration span)
{
    return chrono::duration_cast<chrono::milliseconds>(span).count();
}

std::int64_t ConvertDateTimetoMilliseconds(Instant time)
{
    return ConvertTimeSpanToMilliseconds(GetTimeSpanInTicks(time));
}

Instant ConvertFromUnixEpochSeconds(double seconds)
{
    // Written as a negation so that NaN, for which both comparisons are false, is refused too. The
    // upper bound rounds to the start of the year 10000, hence the strict comparison. Passing this
    // also keeps the cast below within range.
    if (!(seconds >= ConvertToUnixEpochSecondsDouble(earliestInstant) &&
          seconds < ConvertToUnixEpochSecondsDouble(latestInstant)))
        throw ArgumentOutOfRangeException("seconds");
    // Rounding down keeps the fraction from being negative: -1.5 splits into -2 and 500,000
    // microseconds.
    const double whole = std::floor(seconds);
    return epochStart + chrono::seconds(std::int64_t(whole)) +
           chrono::microseconds(std::llround((seconds - whole) * 1e6));
}
}
