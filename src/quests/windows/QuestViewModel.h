#pragma once

#include "quests/Quest.h"
#include "store/Reward.h"
#include "ui/binding/ObservableObjectBase.h"

namespace Quests
{
class QuestStepViewModel;

/// One quest, as the quest window shows it.
class QuestViewModel : public ObservableObjectBase, public std::enable_shared_from_this<QuestViewModel>
{
public:
    using StepList = std::vector<std::shared_ptr<QuestStepViewModel>>;

    static inline const std::vector<std::string_view> StepCompletedProperties{
        "RemainingSteps", "CompletedSteps", "CompletedDisplayedSteps", "HasCompletedDisplayedSteps"};

    static std::shared_ptr<QuestViewModel> Of(Quests::Quest& quest);
    /// It follows its quest no longer.
    void TearDown() { _subscriptions.clear(); }

    /// None once it is collected; a view that still holds this then reads nothing.
    Quests::Quest* Quest() const { return _quest; }
    std::string QuestName() const;
    std::string QuestDescription() const;
    Sprite QuestPortrait() const { return _quest ? _quest->icon : Sprite(); }
    std::vector<Purchasing::Reward> QuestRewards() const;

    const StepList& Steps() const { return _steps; }
    int QuestStepCount() const { return int(_steps.size()); }
    int CurrentStep() const { return _quest ? _quest->CurrentStep() : QuestStepCount(); }

    // Of the steps that are shown
    int DisplayedStepCount() const { return _displayedStepCount; }
    /// -1 when none is left.
    int NextDisplayedStep() const;
    StepList CompletedSteps() const { return DisplayedSteps(true); }
    StepList RemainingSteps() const { return DisplayedSteps(false); }
    int CompletedDisplayedSteps() const { return int(CompletedSteps().size()); }
    bool HasCompletedDisplayedSteps() const { return CompletedDisplayedSteps() > 0; }

    bool IsUnread() const { return _quest && _quest->IsUnread(); }
    void SetIsUnread(bool isUnread);
    bool IsCompleted() const { return _quest && _quest->IsCompleted(); }
    bool IsSelectedQuest() const;

    /// Collects it. The window turns to what follows, or closes.
    void Claim();

    DESCRIBE(QuestViewModel, (ObservableObjectBase),
             (Quest, QuestName, QuestDescription, QuestPortrait, QuestRewards, Steps, QuestStepCount, CurrentStep,
              DisplayedStepCount, NextDisplayedStep, CompletedSteps, RemainingSteps, CompletedDisplayedSteps,
              HasCompletedDisplayedSteps, IsUnread, SetIsUnread, IsCompleted, IsSelectedQuest, Claim))

private:
    StepList DisplayedSteps(bool areCompleted) const;
    void StepCompleted(int step);

    Ref<Quests::Quest> _quest;
    StepList _steps;
    int _displayedStepCount = 0;
    std::vector<Subscription> _subscriptions;
};
}
