/*
 * Draws one condition with its words, count and bar, and keeps them current. Populate comes first:
 * it binds the condition and draws all parts, after which Refresh changes only the completed and
 * current states. The condition is polled for the rest, its progress each frame and, for the
 * current step, its words and find button once a second.
 */
#include "quests/windows/QuestStepView.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "quests/Quest.h"
#include "quests/conditions/TutorialCondition.h"
#include "ui/SoundManager.h"
#include "ui/widgets/Show.h"
#include "world/travel/LevelUnlockManager.h"

REGISTER_TYPE(QuestStepView)

void QuestStepView::OnCreated()
{
    if (findButton)
        findButton->onClick.Raised.Add(this, &QuestStepView::Find);
    if (AppInterface::LevelUnlockManager)
        AppInterface::LevelUnlockManager->LevelUnlocked.Add(this, &QuestStepView::ShowFindButton);
}

void QuestStepView::Populate(TutorialCondition& step, bool isCompleted, bool isCurrent)
{
    _step = &step;
    _quest = step.FindAbove<Quests::Quest>();
    if (iconImage)
        iconImage->sprite = step.Icon();
    // The bar starts empty and glides up, since ShowProgress sets only a target for it.
    _fill.Set(progressFill, 0);
    Refresh(isCompleted, isCurrent);
    // Drawn without comparing, because _curProgress may hold the same number from an earlier
    // condition with another maximum.
    ShowProgress(Progress());
}

void QuestStepView::Refresh(bool isCompleted, bool isCurrent)
{
    _isCompleted = isCompleted;
    _isCurrent = isCurrent;
    ShowWords();
    Show(checkmark, isCompleted);
    ShowFindButton();
}

void QuestStepView::ShowFindButton()
{
    Show(findButton, _isCurrent && !_isCompleted && _step && _step->ShouldShowFindButton());
}

void QuestStepView::ShowWords()
{
    text->SetText(_isCurrent ? _step->NextStep() : _step->Description());
}

/// A repair takes its time, and guests come and go.
Routine QuestStepView::FollowChanges()
{
    for (;; co_await Seconds(1))
        if (_step && _isCurrent)
        {
            ShowWords();
            ShowFindButton();
        }
}

void QuestStepView::OnFrame()
{
    if (!_step)
        return;
    if (const int progress = Progress(); progress != _curProgress)
        ShowProgress(progress);
    // A negative value leaves the bar to the glide. Any other is written directly each frame, and
    // Set cancels a glide that is still under way.
    if (const float bar = _step->ProgressBar(); bar >= 0 && !_isCompleted && !IsSpokenOf())
        _fill.Set(progressFill, bar);
    _fill.Advance(progressFill);
}

int QuestStepView::Progress() const
{
    // What a passed condition would count now is of no interest any more.
    const int whole = _step->MaxProgress();
    if (_isCompleted)
        return whole;
    // The count is held one short of full in this case, so 5 of 5 reads 4 / 5.
    return IsSpokenOf() ? std::min(_step->Progress(), whole - 1) : _step->Progress();
}

/// Then it isn't done yet, whatever there is of it.
bool QuestStepView::IsSpokenOf() const
{
    // True for the current row while the quest itself stands at a step without a counted
    // condition. Without a quest it is false.
    return _isCurrent && !_step->IsMetForGood() && _quest && !_quest->CountedCondition(_quest->CurrentStep());
}

void QuestStepView::ShowProgress(int progress)
{
    _curProgress = progress;
    // At least 1, to keep the division below from dividing by zero. A progress of 7 out of 5 reads
    // 5 / 5, and GlideTo stops the bar at full.
    const int wanted = std::max(1, _step->MaxProgress());
    if (progressText)
        progressText->SetText(fmt::format("{} / {}", std::clamp(progress, 0, wanted), wanted));
    _fill.GlideTo(float(progress) / float(wanted));
}

void QuestStepView::Find()
{
    SoundManager::Play(&SoundManager::MenuTap);
    if (_step)
        _step->FindAction();
}
