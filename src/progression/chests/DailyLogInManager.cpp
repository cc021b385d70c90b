/*
 * Runs the daily chest: whether it is unlocked, when it is ready and how many days are collected.
 * Time since the last collection decides readiness, and changes to the state are announced through
 * NotifyStateChanged.
 */
#include "progression/chests/DailyLogInManager.h"

#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "quests/tutorial/TutorialManager.h"

REGISTER_TYPE(DailyLogInState)
REGISTER_TYPE(DailyLogInManager)

bool DailyLogInManager::IsUnlocked()
{
    // Either pointer may be null, and the chest then counts as locked.
    const DailyLogInManager* chest = AppInterface::DailyLogInManager;
    const TutorialManager* tutorial = AppInterface::TutorialManager;
    return chest && tutorial && (tutorial->IsCompleted() || tutorial->CurrentStep() >= chest->tutorialStepCutoff);
}

void DailyLogInManager::OnFrame()
{
    if (!InternalState)
        return;
    if (GameTime::PutRight(InternalState->lastCollection))
        NotifyStateChanged();
    // The last day's mark stays until the next chest is there.
    if (DailyLogInsCollected() < GetMaximumDaysToCollect() || !ReadyToCollect())
        return;
    // With seven days, the count stays 7 after the last collection and returns to 0 once the chest
    // is ready again.
    InternalState->collectedDays = 0;
    NotifyStateChanged();
}

double DailyLogInManager::GetSecondsSinceCollection() const
{
    const TimeSpan passed = GameTime::Now() - InternalState->lastCollection;
    // A collection time in the future gives 0, and a long absence gives the maximum, which
    // ReadyToCollect tests for.
    return std::clamp(passed.TotalSeconds(), 0., double(maxSecondsSinceCollection));
}

bool DailyLogInManager::ReadyToCollect() const
{
    return IsUnlocked() && GetSecondsSinceCollection() >= double(maxSecondsSinceCollection);
}

// Days count from 1, so day 1 reads entry 0; days out of range give null.
BaseItemScript* DailyLogInManager::GetRewardForDay(int day) const
{
    return day >= 1 && day <= GetMaximumDaysToCollect() ? DailyRewardItems[std::size_t(day - 1)].Get() : nullptr;
}

// Does not test readiness; ask ReadyToCollect first.
void DailyLogInManager::CollectDayReward()
{
    InternalState->lastCollection = GameTime::Now();
    ++InternalState->collectedDays;
    NotifyStateChanged();
}

// Resets only the time, so the collected days are kept.
void DailyLogInManager::Fill()
{
    InternalState->lastCollection = {};
    NotifyStateChanged();
}
