/*
 * Gives the game's rules their time, UTC plus the skipped time, and leads it back to the device's
 * local time. While AppInterface::VirtualTimeManager is null, both ways log an error and go on
 * without skipped time. The checks on waits measure against Now(), so skipping time shortens what
 * is left of them.
 */
#include "frame/time/GameTime.h"

#include "engine/core/Log.h"
#include "frame/AppInterface.h"
#include "frame/time/VirtualTimeManager.h"

#include <ctime>

DateTime GameTime::Now()
{
    if (AppInterface::VirtualTimeManager)
        return DateTime::UtcNow() + AppInterface::VirtualTimeManager->SkippedTime();
    Log::Error("Trying to get game time before VirtualTimeManager is initialized.");
    return DateTime::UtcNow();
}

DateTime GameTime::GetLocalTimeFromGameTime(DateTime gameTime)
{
    if (AppInterface::VirtualTimeManager)
        gameTime = gameTime - AppInterface::VirtualTimeManager->SkippedTime();
    else
        Log::Error("Trying to convert game time before VirtualTimeManager is initialized.");
    const std::time_t moment = gameTime.ToEpoch();
    std::tm local{};
    localtime_r(&moment, &local);
    return gameTime + TimeSpan::FromSeconds(std::int64_t(local.tm_gmtoff));
}

std::int64_t GameTime::ToEpoch(DateTime time)
{
    return (time.ticks - DateTime::epochSeconds * TimeSpan::ticksPerSecond) / TimeSpan::ticksPerSecond;
}

bool GameTime::IsFromAhead(DateTime end, TimeSpan wholeWait)
{
    // With a wait of 10 minutes, an end 11 minutes off still passes, and one a second later
    // doesn't.
    return end - Now() > wholeWait + TimeSpan::FromMinutes(1);
}

bool GameTime::PutRight(DateTime& end, TimeSpan wait, TimeSpan longestWait)
{
    const bool isWrong = IsFromAhead(end, std::max(wait, longestWait));
    if (isWrong)
        end = Now() + wait;
    return isWrong;
}
