/*
 * Wraps a quest for the quest window and turns the quest's events into property changes that the
 * bindings hear. Of is the way in: it makes a view model for each step first and subscribes to the
 * quest after that. A completed step refreshes the step lists and may open the window, and Claim
 * collects the quest and moves the window on. When _quest is empty, the getters return empty
 * values.
 */
#include "quests/windows/QuestViewModel.h"

#include "items/model/BaseItemScript.h"
#include "quests/QuestManager.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "quests/windows/QuestStepViewModel.h"
#include "quests/windows/QuestWindows.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(Quests::QuestViewModel)

namespace Quests
{
std::shared_ptr<QuestViewModel> QuestViewModel::Of(Quests::Quest& quest)
{
    const auto made = std::make_shared<QuestViewModel>();
    made->_quest = &quest;
    for (int step = 0; step < quest.StepCount(); ++step)
    {
        // Each step is given the number of displayed steps before it. If the first and third of
        // three are displayed, they get 0, 1 and 1, and the total ends at 2.
        made->_steps.push_back(std::make_shared<QuestStepViewModel>(made, step, made->_displayedStepCount));
        made->_displayedStepCount += made->_steps.back()->Displayed();
    }

    // The handlers hold a bare pointer because the subscriptions are members of this object: a
    // shared_ptr in them would keep it alive through itself.
    QuestViewModel* self = made.get();
    auto& subscriptions = made->_subscriptions;
    subscriptions.push_back(quest.Completed.Add([self](auto&) { self->RaisePropertyChanged("IsCompleted"); }));
    subscriptions.push_back(quest.CompletedStep.Add([self](auto&, int step) { self->StepCompleted(step); }));
    // Only IsUnread is passed on from here, as completion has its own events above.
    subscriptions.push_back(quest.AddPropertyChanged(
        [self](IObservable&, const PropertyChangedEventArgs& change)
        {
            if (change.MatchesProperty("IsUnread"))
                self->RaisePropertyChanged("IsUnread");
        }));
    return made;
}

std::string QuestViewModel::QuestName() const
{
    return _quest ? StringExtensions::GetLocalizedString(_quest->displayName) : std::string();
}

std::string QuestViewModel::QuestDescription() const
{
    return _quest ? StringExtensions::GetLocalizedString(_quest->description) : std::string();
}

std::vector<Purchasing::Reward> QuestViewModel::QuestRewards() const
{
    return _quest ? _quest->Reward().SingleRewards() : std::vector<Purchasing::Reward>();
}

// Without a quest, CurrentStep equals the step count, so the loop doesn't run and the result is
// -1.
int QuestViewModel::NextDisplayedStep() const
{
    for (int step = CurrentStep(); step < QuestStepCount(); ++step)
        if (_steps[step]->Displayed())
            return step;
    return -1;
}

QuestViewModel::StepList QuestViewModel::DisplayedSteps(bool areCompleted) const
{
    StepList steps;
    for (const auto& step : _steps)
        if (step->Displayed() && step->IsCompleted() == areCompleted)
            steps.push_back(step);
    return steps;
}

void QuestViewModel::SetIsUnread(bool isUnread)
{
    if (_quest && isUnread != IsUnread())
        _quest->SetIsUnread(false);
}

bool QuestViewModel::IsSelectedQuest() const
{
    return _quest && _quest->Name() == QuestManagerViewModel::SelectedQuestName();
}

void QuestViewModel::StepCompleted(int step)
{
    // Hidden steps up to the next displayed one are refreshed too: if step 2 is done and 4 is
    // displayed next, 2 and 3 are raised.
    for (int index = step, end = NextDisplayedStep(); index < end; ++index)
        _steps[index]->RaisePropertiesChanged(QuestStepViewModel::CompletedProperties);
    RaisePropertiesChanged(StepCompletedProperties);
    // A showPopupStep of 1 opens the window once step 0 is done, unless it is open already.
    if (step + 1 == _quest->showPopupStep && !AppInterface::UIManager->GetMenuWithName("QuestWindow"))
        ShowQuestWindow(_quest);
}

void QuestViewModel::Claim()
{
    // Also covers an empty _quest, so the lines below may use it.
    if (!IsCompleted())
        return;
    // Copied before Collect, because _quest is empty once the quest is collected.
    const auto followUps = _quest->questsOnComplete;
    const auto self = shared_from_this(); // collecting takes it off the list
    _quest->Collect();

    QuestManagerViewModel& list = *AppInterface::QuestManager->ViewModel();
    // The first follow-up that has showPopupStep 0 and is in the list becomes the selection, and
    // the window stays open. If there is none, it closes.
    for (const Quests::Quest* followUp : followUps)
        if (const auto next =
                followUp && followUp->showPopupStep == 0 ? list.GetQuestWithName(followUp->Name()) : nullptr)
            return list.SetSelectedQuest(next);
    if (DefaultMenu* window = AppInterface::UIManager->GetMenuWithName("QuestWindow"))
        window->CloseMenu();
}
}
