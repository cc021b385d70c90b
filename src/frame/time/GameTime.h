#pragma once

#include "engine/core/DateTime.h"

/// The clock of the game's rules: UTC, and whatever time a developer has skipped.
class GameTime
{
public:
    static DateTime Now();
    /// What the player's own clock showed or will show then.
    static DateTime GetLocalTimeFromGameTime(DateTime gameTime);

    /// Whole seconds since 1970, towards 1970.
    static std::int64_t ToEpoch(DateTime time);
    static std::int64_t EpochNow() { return ToEpoch(Now()); }
    static DateTime ToDateTime(std::int64_t epoch) { return DateTime::FromEpoch(epoch); }
};
