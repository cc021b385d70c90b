#include "progression/chests/DailyLogInManager.h"

#include "engine/core/Clock.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(DailyLogInManager)

bool DailyLogInManager::IsUnlocked()
{
    // LATER(quests): not before the tutorial has reached tutorialStepCutoff
    return bool(AppInterface::DailyLogInManager);
}

void DailyLogInManager::OnFrame()
{
    if (!IsUnlocked())
        return;
    secondsSinceCollection += Clock::frameTime;
    if (!ReadyToCollect() && secondsSinceCollection < maxSecondsSinceCollection)
        return;
    secondsSinceCollection = maxSecondsSinceCollection;
    if (collectedDays >= GetMaximumDaysToCollect())
        collectedDays = 0;
}

bool DailyLogInManager::ReadyToCollect() const
{
    return std::abs(float(secondsSinceCollection) - maxSecondsSinceCollection) < 0.001f;
}

BaseItemScript* DailyLogInManager::GetRewardForDay(int day) const
{
    return day >= 1 && day <= GetMaximumDaysToCollect() ? DailyRewardItems[std::size_t(day - 1)].Get() : nullptr;
}

void DailyLogInManager::CollectDayReward()
{
    secondsSinceCollection = 0;
    ++collectedDays;
}
