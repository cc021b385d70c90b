#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Morvo
{
/// In ticks of 100 ns, so that the years 1 to 9999 fit.
using Duration = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
/// A moment in UTC.
using Instant = std::chrono::sys_time<Duration>;

inline constexpr Instant epochStart{};
inline constexpr Instant earliestInstant = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
inline constexpr Instant latestInstant = std::chrono::sys_days(std::chrono::year(10000) / 1 / 1) - Duration(1);

/// The device's own clock. The SDK asks UtcNow.
Instant GetUtcNow();
/// By the clock of the settings.
Instant UtcNow();
/// With the manual correction of the settings.
Instant CorrectedUtcNow();

// All texts are English and in UTC, whatever the locale is.

/// "Tue, 05 Mar 2024 07:08:09 GMT"
std::string FormatRFC822(Instant time);
/// "2024-03-05T07:08:09.010Z"
std::string FormatISO8601(Instant time);
/// "2024-03-05T07:08:09.0100000Z"
std::string FormatISO8601Exactly(Instant time);
/// "20240305T070809Z"
std::string FormatISO8601Basic(Instant time);
/// "03/05/2024 07:08:09"
std::string FormatGeneral(Instant time);
/// "00:05:00", "-1.02:03:04"
std::string FormatDuration(Duration span);

std::string GetFormattedTimestampRFC822(int minutesFromNow = 0);
std::string GetFormattedTimestampISO8601(int minutesFromNow = 0);

/// The whole text in a format of strptime.
std::optional<Instant> TryParseExact(std::string_view text, const char* format);
std::optional<Instant> TryParseRFC822(std::string_view text);
/// Any of the forms above; ISO 8601 also without a time, with a blank for the T, or with an offset. No zone means UTC.
std::optional<Instant> TryParseInstant(std::string_view text);

inline Duration GetTimeSpanInTicks(Instant time)
{
    return time - epochStart;
}
/// To the nearest second, halves to the even one.
std::int64_t ConvertToUnixEpochSeconds(Instant time);
std::string ConvertToUnixEpochSecondsString(Instant time);
/// With a fraction of whole milliseconds.
double ConvertToUnixEpochSecondsDouble(Instant time);
/// Seconds too, whatever the name says.
inline double ConvertToUnixEpochMilliSeconds(Instant time)
{
    return ConvertToUnixEpochSecondsDouble(time);
}
std::int64_t ConvertTimeSpanToMilliseconds(Duration span);
std::int64_t ConvertDateTimetoMilliseconds(Instant time);
/// Throws ArgumentOutOfRangeException outside the years 1 to 9999.
Instant ConvertFromUnixEpochSeconds(double seconds);
}
