#pragma once

#include "engine/core/DateTime.h"
#include "frame/save/PersistedManager.h"

#include <vector>

class BaseItemScript;

struct DailyLogInState : StateRecord
{
    DateTime lastCollection; // none yet: the first chest is there
    int collectedDays = 0;

    DESCRIBE(DailyLogInState, (StateRecord), (lastCollection, collectedDays))
};

/// The daily chest fills in its time, also while nobody plays, with the reward of one day after the other. It waits for
/// the player as long as it takes: a missed day costs nothing.
class DailyLogInManager : public PersistedManager<DailyLogInState>
{
public:
    float maxSecondsSinceCollection = 72000;
    int tutorialStepCutoff = 21; // from this step on there is a chest
    std::vector<Ref<BaseItemScript>> DailyRewardItems;

    /// False also while the game is starting.
    static bool IsUnlocked();

    bool ReadyToCollect() const;
    /// Days count from 1. None for a day that has no reward.
    BaseItemScript* GetRewardForDay(int day) const;
    BaseItemScript* GetRewardForToday() const { return GetRewardForDay(DailyLogInsCollected() + 1); }
    int GetMaximumDaysToCollect() const { return int(DailyRewardItems.size()); }
    /// No more than it takes.
    double GetSecondsSinceCollection() const;
    float GetCollectionIntervalSeconds() const { return maxSecondsSinceCollection; }
    int DailyLogInsCollected() const { return InternalState->collectedDays; }
    /// Whoever calls it has handed the reward out.
    void CollectDayReward();
    /// Makes it ready now.
    void Fill();

    DESCRIBE(DailyLogInManager, (ObservableComponent),
             (maxSecondsSinceCollection, tutorialStepCutoff, DailyRewardItems))

private:
    void OnFrame() override;
};
