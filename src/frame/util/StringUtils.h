#pragma once

#include "engine/core/DateTime.h"

#include <string>
#include <string_view>

/// Durations as the player reads them, and as the tables write them.
class StringUtils
{
public:
    /// "days:hours:minutes" in seconds; 0 for anything else.
    static std::int64_t DHMToSeconds(std::string_view text);

    /// "1h 5m", "5m 3s" or "3s". Whole days are left out.
    static std::string ToHMSString(TimeSpan span);
    /// "2d 1h", below a day as above.
    static std::string ToDHMSString(TimeSpan span);
    /// "2d 1h 0m 3s", "1h 0m 3s", "5m 3s" or "3s".
    static std::string ToDHMSStringFull(TimeSpan span);
    /// Only what isn't zero: "1h 3s". Whole days are left out.
    static std::string ToHMSStringConditional(TimeSpan span);

    // The names of the application in the two stores.
    static std::string ToAndroidBundleID(const std::string& text);
    static std::string ToIOSBundleID(const std::string& text);

    /// Of a name in plain letters; the same on every device and in every run.
    static std::int32_t StringHash(std::string_view text);
};
