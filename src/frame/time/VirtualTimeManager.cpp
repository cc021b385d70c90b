/*
 * Skips time by sending an action with the amount in seconds, and announces SkippedTime only when
 * the stored total differs from the one before.
 */
#include "frame/time/VirtualTimeManager.h"

#include "engine/core/Types.h"

REGISTER_TYPE(VirtualTimeState)
REGISTER_TYPE(VirtualTimeManager)

void VirtualTimeManager::SkipTime(TimeSpan timeToSkip)
{
    DoAction("SkipTimeAction", {{"timeToSkipInSeconds", timeToSkip.TotalSeconds()}});
}

void VirtualTimeManager::DidUpdateState(const VirtualTimeState& old, const VirtualTimeState& now)
{
    if (old.skippedTimeInSeconds != now.skippedTimeInSeconds)
        RaisePropertyChanged("SkippedTime");
}
