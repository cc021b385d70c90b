#include "progression/chests/DailyLogInManager.h"

#include "engine/core/Clock.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "quests/tutorial/TutorialManager.h"

REGISTER_TYPE(DailyLogInManager)

bool DailyLogInManager::IsUnlocked()
{
    const DailyLogInManager* chest = AppInterface::DailyLogInManager;
    const TutorialManager* tutorial = AppInterface::TutorialManager;
    return chest && tutorial && (tutorial->IsCompleted() || tutorial->CurrentStep() >= chest->tutorialStepCutoff);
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
