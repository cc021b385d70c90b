#pragma once

#include "engine/core/DateTime.h"

/// The clock of the game's rules: UTC, and whatever time a developer has skipped.
class GameTime
{
public:
    static DateTime Now();
    /// What the player's own clock showed or will show then.
    static DateTime GetLocalTimeFromGameTime(DateTime gameTime);
    /// The day by that clock, as a number that grows by one at midnight.
    static int Today() { return int((GetLocalTimeFromGameTime(Now()) - DateTime()).Days()); }

    /// Whole seconds since 1970, towards 1970.
    static std::int64_t ToEpoch(DateTime time);
    static std::int64_t EpochNow() { return ToEpoch(Now()); }
    static DateTime ToDateTime(std::int64_t epoch) { return DateTime::FromEpoch(epoch); }

    // The player's clock may have been wrong. What began while it was ahead would last for as long as it was ahead, so
    // it begins anew. The little by which any clock is put right does no harm.

    /// More is left until `end` than the whole wait lasts.
    static bool IsFromAhead(DateTime end, TimeSpan wholeWait);
    /// Begins such a wait anew; true when it did. One that began more slowly may last longer than it would now.
    static bool PutRight(DateTime& end, TimeSpan wait, TimeSpan longestWait = {});
    /// The same for a moment that was noted when it was there.
    static bool PutRight(DateTime& past) { return PutRight(past, {}); }
    /// What comes in turns is due when its time has come, and when that lies further off than one turn.
    static bool IsDue(DateTime next, TimeSpan turn) { return next <= Now() || IsFromAhead(next, turn); }
};
