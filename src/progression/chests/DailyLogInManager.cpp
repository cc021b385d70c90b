#include "progression/chests/DailyLogInManager.h"

#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "quests/tutorial/TutorialManager.h"

REGISTER_TYPE(DailyLogInState)
REGISTER_TYPE(DailyLogInManager)

bool DailyLogInManager::IsUnlocked()
{
    const DailyLogInManager* chest = AppInterface::DailyLogInManager;
    const TutorialManager* tutorial = AppInterface::TutorialManager;
    return chest && tutorial && (tutorial->IsCompleted() || tutorial->CurrentStep() >= chest->tutorialStepCutoff);
}

/// The last day's mark stays until the next chest is there.
void DailyLogInManager::OnFrame()
{
    if (!InternalState || DailyLogInsCollected() < GetMaximumDaysToCollect() || !ReadyToCollect())
        return;
    InternalState->collectedDays = 0;
    NotifyStateChanged();
}

double DailyLogInManager::GetSecondsSinceCollection() const
{
    const DateTime last = InternalState->lastCollection;
    const TimeSpan interval = TimeSpan::FromSeconds(double(maxSecondsSinceCollection));
    return GameTime::IsDue(last + interval, interval) ? maxSecondsSinceCollection
                                                      : std::max(0., (GameTime::Now() - last).TotalSeconds());
}

bool DailyLogInManager::ReadyToCollect() const
{
    return IsUnlocked() && GetSecondsSinceCollection() >= double(maxSecondsSinceCollection);
}

BaseItemScript* DailyLogInManager::GetRewardForDay(int day) const
{
    return day >= 1 && day <= GetMaximumDaysToCollect() ? DailyRewardItems[std::size_t(day - 1)].Get() : nullptr;
}

void DailyLogInManager::CollectDayReward()
{
    InternalState->lastCollection = GameTime::Now();
    ++InternalState->collectedDays;
    NotifyStateChanged();
}

void DailyLogInManager::Fill()
{
    InternalState->lastCollection = {};
    NotifyStateChanged();
}
