/*
 * Converts seconds and the system clock to ticks, and writes moments and spans as text. UtcNow
 * prefers the source set in Clock.
 */
#include "engine/core/DateTime.h"

#include "engine/core/Clock.h"

#include <chrono>
#include <cmath>
#include <fmt/chrono.h>
#include <limits>

TimeSpan TimeSpan::FromSeconds(double seconds)
{
    const double ticks = std::nearbyint(seconds * ticksPerSecond);
    constexpr auto longest = std::numeric_limits<std::int64_t>::max();
    if (std::isnan(ticks))
        return {};
    // As a double the longest value rounds up to 2^63, which doesn't fit in 64 bits, so equality
    // must count as too long.
    if (std::abs(ticks) >= double(longest))
        return {ticks > 0 ? longest : -longest};
    return {std::int64_t(ticks)};
}

DateTime DateTime::UtcNow()
{
    if (Clock::utcSource)
        return Clock::utcSource();
    using namespace std::chrono;
    const auto sinceEpoch = duration_cast<duration<std::int64_t, std::ratio<1, TimeSpan::ticksPerSecond>>>(
        system_clock::now().time_since_epoch());
    return {epochSeconds * TimeSpan::ticksPerSecond + sinceEpoch.count()};
}

std::string DateTime::ToText() const
{
    // A millisecond is 10,000 ticks: 12,345,678 ticks give 1234, and % 1000 leaves 234.
    const auto milliseconds = ticks / (TimeSpan::ticksPerSecond / 1000) % 1000;
    return fmt::format("{:%Y-%m-%dT%H:%M:%S}.{:03}Z", fmt::gmtime(std::time_t(ToEpoch())), milliseconds);
}

std::string TimeSpan::ToText() const
{
    // In a negative span the parts are negative too, so the sign is written once: -90 seconds
    // become "-00:01:30".
    const std::string days = Days() != 0 ? fmt::format("{}.", std::abs(Days())) : "";
    return fmt::format("{}{}{:02}:{:02}:{:02}", ticks < 0 ? "-" : "", days, std::abs(Hours()), std::abs(Minutes()),
                       std::abs(Seconds()));
}
