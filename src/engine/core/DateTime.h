#pragma once

#include <compare>
#include <cstdint>
#include <string>

/// A length of time in ticks of 100 ns.
struct TimeSpan
{
    static constexpr std::int64_t ticksPerSecond = 10'000'000;

    std::int64_t ticks = 0;

    static constexpr TimeSpan FromSeconds(std::int64_t seconds) { return {seconds * ticksPerSecond}; }
    /// Rounds to whole ticks; too long a span becomes the longest one.
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromSeconds(float seconds) { return FromSeconds(double(seconds)); }
    static constexpr TimeSpan FromSeconds(int seconds) { return FromSeconds(std::int64_t(seconds)); }
    static constexpr TimeSpan FromMinutes(std::int64_t minutes) { return FromSeconds(minutes * 60); }
    static constexpr TimeSpan FromHours(std::int64_t hours) { return FromMinutes(hours * 60); }

    constexpr double TotalSeconds() const { return double(ticks) / ticksPerSecond; }
    constexpr double TotalMinutes() const { return TotalSeconds() / 60; }

    // The components of "1 day 2:03:04".
    constexpr std::int64_t Days() const { return ticks / ticksPerSecond / 86400; }
    constexpr int Hours() const { return int(ticks / ticksPerSecond / 3600 % 24); }
    constexpr int Minutes() const { return int(ticks / ticksPerSecond / 60 % 60); }
    constexpr int Seconds() const { return int(ticks / ticksPerSecond % 60); }

    /// "02:03:04", and with days "1.02:03:04"
    std::string ToText() const;

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator-() const { return {-ticks}; }
    constexpr TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    constexpr TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
    constexpr TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
    constexpr TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
};

/// A moment in UTC, in ticks since the first day of year 1 (which is also the value of "never").
struct DateTime
{
    static constexpr std::int64_t epochSeconds = 62'135'596'800;

    std::int64_t ticks = 0;

    /// Seconds since 1970, the unit of every stored time stamp.
    static constexpr DateTime FromEpoch(std::int64_t seconds)
    {
        return {(seconds + epochSeconds) * TimeSpan::ticksPerSecond};
    }
    constexpr std::int64_t ToEpoch() const { return ticks / TimeSpan::ticksPerSecond - epochSeconds; }

    /// The device's clock; `Clock` can replace it. Game rules ask `GameTime` instead.
    static DateTime UtcNow();

    /// "2024-03-05T07:08:09.010Z"
    std::string ToText() const;

    constexpr auto operator<=>(const DateTime&) const = default;
    constexpr DateTime operator+(TimeSpan span) const { return {ticks + span.ticks}; }
    constexpr DateTime operator-(TimeSpan span) const { return {ticks - span.ticks}; }
    constexpr TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
};
