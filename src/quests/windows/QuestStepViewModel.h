/*
 * Presents one step to bindings through getters that work out their values on each call. Only the
 * two indices and whether the step is displayed are fixed on construction.
 */
#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Sprite.h"
#include "ui/binding/ObservableObjectBase.h"

class TutorialCondition;

namespace Quests
{
class QuestViewModel;

/// One step of a quest, as the quest window shows it. Only conditions are shown.
class QuestStepViewModel : public ObservableObjectBase
{
public:
    // Values that depend on where the quest stands, grouped so that they can be announced
    // together.
    static inline const std::vector<std::string_view> CompletedProperties{"IsCurrent", "IsCompleted", "ShowFindButton"};

    // The quest must not be null and stepIndex must be a valid index into its steps, since the
    // constructor uses both directly.
    QuestStepViewModel(const std::shared_ptr<QuestViewModel>& quest, int stepIndex, int stepDisplayIndex);

    int StepIndex() const { return _stepIndex; }
    int StepDisplayIndex() const { return _stepDisplayIndex; }
    bool Displayed() const { return _isDisplayed; }

    std::string Description() const;
    Sprite Icon() const;
    std::string SecondLineText() const;
    /// Both lines.
    std::string Text() const;

    bool IsCurrent() const;
    bool IsCompleted() const;
    bool ShowFindButton() const;
    bool ShowProgress() const;
    int Progress() const;
    // 1 without a condition, which also keeps ShowProgress off.
    int MaxProgress() const;

    void FindAction();

    DESCRIBE(QuestStepViewModel, (ObservableObjectBase),
             (StepIndex, StepDisplayIndex, Displayed, Description, Icon, SecondLineText, Text, IsCurrent, IsCompleted,
              ShowFindButton, ShowProgress, Progress, MaxProgress, FindAction))

private:
    std::weak_ptr<QuestViewModel> _quest; // a row may outlive it
    Ref<TutorialCondition> _condition;
    int _stepIndex, _stepDisplayIndex;
    // Settled in the constructor, so hiding the condition later does not change it.
    bool _isDisplayed;
};
}
