#pragma once

#include "engine/scene/Component.h"
#include "frame/IManager.h"

#include <vector>

class BaseItemScript;

/// The daily chest fills while the game runs, with the reward of one day after the other. Nothing of it is saved: each
/// start begins with the first day.
class DailyLogInManager : public Component, public IManager
{
public:
    float maxSecondsSinceCollection = 72000;
    int tutorialStepCutoff = 21; // from this step on there is a chest
    std::vector<Ref<BaseItemScript>> DailyRewardItems;

    double secondsSinceCollection = 0;
    int collectedDays = 0;

    /// False also while the game is starting.
    static bool IsUnlocked();

    bool ReadyToCollect() const;
    /// Days count from 1. None for a day that has no reward.
    BaseItemScript* GetRewardForDay(int day) const;
    BaseItemScript* GetRewardForToday() const { return GetRewardForDay(collectedDays + 1); }
    int GetMaximumDaysToCollect() const { return int(DailyRewardItems.size()); }
    double GetSecondsSinceCollection() const { return secondsSinceCollection; }
    float GetCollectionIntervalSeconds() const { return maxSecondsSinceCollection; }
    int DailyLogInsCollected() const { return collectedDays; }
    /// Whoever calls it has handed the reward out.
    void CollectDayReward();

    void Initialize() override {}

    DESCRIBE(DailyLogInManager, (Component), (maxSecondsSinceCollection, tutorialStepCutoff, DailyRewardItems))

private:
    void OnFrame() override;
};
