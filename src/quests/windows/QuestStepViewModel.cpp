/*
 * Answers a binding's questions about one quest step by asking the condition and the quest anew
 * each time, so no progress is stored here. The quest is held weakly: once it is gone, the step is
 * neither current nor completed and offers no find button.
 */
#include "quests/windows/QuestStepViewModel.h"

#include "quests/Quest.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/windows/QuestViewModel.h"

REGISTER_TYPE(Quests::QuestStepViewModel)

namespace Quests
{
// A step that is not a condition leaves _condition null through the cast. It keeps its index but
// is not displayed.
QuestStepViewModel::QuestStepViewModel(const std::shared_ptr<QuestViewModel>& quest, int stepIndex,
                                       int stepDisplayIndex)
    : _quest(quest), _condition(dynamic_cast<TutorialCondition*>(quest->Quest()->Steps()[stepIndex])),
      _stepIndex(stepIndex), _stepDisplayIndex(stepDisplayIndex),
      _isDisplayed(_condition && !_condition->isHiddenInstantFinish && !_condition->isHidden)
{
}

std::string QuestStepViewModel::Description() const
{
    return !_condition ? std::string() : IsCurrent() ? _condition->NextStep() : _condition->Description();
}

Sprite QuestStepViewModel::Icon() const
{
    return _condition ? _condition->Icon() : Sprite();
}

std::string QuestStepViewModel::SecondLineText() const
{
    return _condition ? _condition->SecondLineText() : std::string();
}

std::string QuestStepViewModel::Text() const
{
    const std::string second = SecondLineText();
    return second.empty() ? Description() : Description() + "\n" + second;
}

bool QuestStepViewModel::IsCurrent() const
{
    const auto quest = _quest.lock();
    return quest && quest->NextDisplayedStep() == _stepIndex;
}

bool QuestStepViewModel::IsCompleted() const
{
    const auto quest = _quest.lock();
    // Steps behind the quest's position are done. One at or after it counts only if it is met for
    // good and isn't the current one: with the quest at step 2, step 1 is completed, and step 3
    // only if met for good.
    return quest && (_stepIndex < quest->CurrentStep() || (_condition && !IsCurrent() && _condition->IsMetForGood()));
}

bool QuestStepViewModel::ShowFindButton() const
{
    return IsCurrent() && _condition && _condition->ShouldShowFindButton();
}

bool QuestStepViewModel::ShowProgress() const
{
    // Without a condition MaxProgress is 1, so the first test fails and _condition is not touched.
    return MaxProgress() > 1 && !_condition->hideProgress;
}

int QuestStepViewModel::Progress() const
{
    // Capped at the maximum, so 7 out of 5 is given as 5.
    return _condition ? std::min(_condition->Progress(), MaxProgress()) : 0;
}

int QuestStepViewModel::MaxProgress() const
{
    return _condition ? _condition->MaxProgress() : 1;
}

void QuestStepViewModel::FindAction()
{
    // Looking for what a step needs also marks its quest as read.
    if (const auto quest = _quest.lock())
        quest->SetIsUnread(false);
    if (_condition)
        _condition->FindAction();
}
}
