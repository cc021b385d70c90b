#pragma once

#include "frame/time/GameTime.h"

/// More is left until `end` than the whole wait lasts: it began while the clock was ahead. It is to begin anew, or it
/// would last for as long as the clock was wrong. The little by which any clock is put right does no harm.
inline bool BeganWhileTheClockWasAhead(DateTime end, TimeSpan wholeWait)
{
    return end - GameTime::Now() > wholeWait + TimeSpan::FromMinutes(1);
}
