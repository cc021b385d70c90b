/*
 * Draws a quest as a card and follows it as its steps are completed. Populate subscribes to the
 * quest and calls Fill, which writes all parts from scratch and runs again when the texts change.
 * After that StepCompleted updates the progress, the current step and the rows, with a fold to
 * cover the change if there is an animation. _shownCondition records which condition the current
 * step shows or is about to show. A template may leave parts out, so those are tested before use.
 */
#include "quests/windows/QuestView.h"

#include "engine/scene/ObjectUniqueName.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiLayout.h"
#include "hud/celebrations/CelebrationCurrencyReward.h"
#include "items/info/CraftingItemView.h"
#include "items/info/ItemShowcaseNode.h"
#include "items/model/BaseItemScript.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/windows/FoldAnimation.h"
#include "quests/windows/QuestStepView.h"
#include "quests/windows/QuestWindows.h"
#include "ui/SoundManager.h"
#include "ui/binding/LocalizationManager.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(QuestView)

void QuestView::OnCreated()
{
    if (collectButton)
        collectButton->onClick.Raised.Add(this, &QuestView::Collect);
    if (infoButton)
        infoButton->onClick.Raised.Add(this, &QuestView::ShowInfo);
    LocalizationManager::TextsChanged.Add(this, &QuestView::Fill);
}

/// It may have been hidden in the middle of a change.
void QuestView::OnEnabled()
{
    if (_quest)
        ShowCurrentStep();
}

// ---- Filling

void QuestView::Populate(Quests::Quest* quest)
{
    if (!quest)
        return Log::Error("Null quest passed to QuestView!");
    // A card can be given another quest. The old one has to be let go first, or its steps would go
    // on changing this card.
    if (_quest)
        _quest->CompletedStep.Remove(this, &QuestView::StepCompleted);
    _quest = quest;
    _quest->CompletedStep.Add(this, &QuestView::StepCompleted);
    Fill();
}

void QuestView::Fill()
{
    if (!_quest)
        return;
    ShowGiver();
    if (titleText)
        titleText->SetText(StringExtensions::GetLocalizedString(_quest->displayName));
    if (descriptionText)
        descriptionText->SetText(StringExtensions::GetLocalizedString(_quest->description));
    // A quest without a display name leaves the object's unique name as it was.
    if (uniqueName && !_quest->displayName.empty())
        uniqueName->SetUniqueName(_quest->displayName);
    for (std::size_t i = 0; i < std::min(categories.size(), categoryObjects.size()); ++i)
        Show(categoryObjects[i], categories[i] == _quest->category);

    // Set straight to the present value, so the glide that ShowProgress starts next has no
    // distance to cover.
    _fill.Set(progressFillImage, PartDone());
    ShowProgress();
    ShowCurrentStep();
    AddRewards();
    AddRows();
}

void QuestView::ShowGiver() const
{
    // The giver needs a showcase in the template and a giver in the quest. If either is missing,
    // the portrait shows the quest's icon instead.
    const bool showsGiver = questGiverShowcase && _quest->questGiver;
    Show(questGiverShowcase, showsGiver);
    Show(portrait, !showsGiver);
    if (showsGiver)
        questGiverShowcase->SetShownItem(_quest->questGiver);
    else if (portrait)
        portrait->sprite = _quest->icon;
}

/// What is left comes first.
void QuestView::AddRows()
{
    if (!questStepViewParent || !questStepViewPrefab)
        return;
    DestroyChildren(*questStepViewParent);
    _stepViews.clear();
    // Counting starts at the current step and wraps around: with 5 steps and the quest at 2, the
    // order is 2, 3, 4, 0, 1. Steps without a counted condition get no row. A finished quest,
    // where current equals count, begins at 0 again.
    const int count = _quest->StepCount(), current = std::min(_quest->CurrentStep(), count);
    for (int i = 0; i < count; ++i)
        if (const int step = (current + i) % count; TutorialCondition* condition = _quest->CountedCondition(step))
        {
            _stepViews[step] = &Instantiate(*questStepViewPrefab, questStepViewParent);
            // The row marked as current is the next condition, which need not be the step the
            // quest stands at.
            _stepViews[step]->Populate(*condition, step < current, step == _quest->GetNextCondition());
        }
    // The new rows must be laid out before the list is scrolled, so that the position applies to
    // them and not to the old contents.
    UiLayout::RunNow();
    if (auto* list = questStepViewParent->FindAbove<ScrollView>())
        list->SetNormalizedPosition({0, 1});
}

void QuestView::AddRewards() const
{
    if (!rewardViewParent)
        return;
    DestroyChildren(*rewardViewParent);
    const UIManager& icons = *AppInterface::UIManager;
    const std::pair<const Sprite&, int> currencies[] = {{icons.energyIcon, _quest->energyReward},
                                                        {icons.expIcon, _quest->expReward},
                                                        {icons.coinIcon, _quest->goldReward},
                                                        {icons.gemIcon, _quest->gemsReward}};
    // A currency the quest doesn't pay gets no entry.
    for (const auto& [icon, amount] : currencies)
        if (currencyRewardPrefab && amount > 0)
            Instantiate(*currencyRewardPrefab, rewardViewParent).Populate(icon, amount);
    // Items and counts belong together by index, so if the lists differ in length no item is
    // shown.
    if (itemRewardPrefab && _quest->itemRewards.size() == _quest->itemRewardCounts.size())
        for (std::size_t i = 0; i < _quest->itemRewards.size(); ++i)
            Instantiate(*itemRewardPrefab, rewardViewParent)
                .Populate(_quest->itemRewards[i], _quest->itemRewardCounts[i], true, false);
}

// ---- Following

void QuestView::StepCompleted(Quests::Quest&, int step)
{
    ShowProgress();
    // Passing a step without a counted condition can leave the same condition next. It is on show
    // already, so nothing folds, and there is no row to move.
    if (currentStepView && _quest->CountedCondition(_quest->GetNextCondition()) == _shownCondition.Get())
        return;
    if (nextStepAnimation && IsRunning())
    {
        // Recorded at once, although the card changes only later, so that another completion in
        // between is compared with the condition about to appear.
        _shownCondition = _quest->CountedCondition(_quest->GetNextCondition());
        nextStepAnimation->Restart();
        // Timed for the middle of the fold, when the height is 0: with a delay of 0 and a duration
        // of 0.4, that is after 0.2 seconds.
        Run(ShowCurrentStepAfter(nextStepAnimation->delay + nextStepAnimation->duration / 2));
    }
    else
        ShowCurrentStep();

    // The finished row moves to the end, which for 5 rows is index 4. The map is keyed by step, so
    // a step without a row is passed over.
    if (const auto row = _stepViews.find(step); row != _stepViews.end())
        row->second->Object().SetSiblingIndex(int(_stepViews.size()) - 1);
    RefreshRows();
}

void QuestView::ShowProgress()
{
    if (progressText)
        progressText->SetText(fmt::format("{} / {}", _quest->CompletedConditions(), _quest->TotalConditions()));
    // Here the bar only gets a new target, and glides there from where it is.
    _fill.GlideTo(PartDone());
    const bool isCompleted = _quest->IsCompleted();
    Show(collectButton, isCompleted);
    Show(collectBg, isCompleted);
    Show(completeButton, isCompleted);
    Show(viewButton, !isCompleted);
}

/// A quest may be all talk.
float QuestView::PartDone() const
{
    const int total = _quest->TotalConditions();
    // 2 of 5 conditions give 0.4. With no conditions to count, the bar is empty until the quest is
    // completed and then full, and nothing is divided by zero.
    return total > 0 ? float(_quest->CompletedConditions()) / float(total) : float(_quest->IsCompleted());
}

void QuestView::ShowCurrentStep()
{
    // Looked up afresh on each call, and null when no condition is left.
    _shownCondition = _quest->CountedCondition(_quest->GetNextCondition());
    if (!currentStepView)
        return;
    Show(currentStepView, bool(_shownCondition));
    Show(descriptionText, !_shownCondition); // where only talk is left
    if (_shownCondition)
        currentStepView->Populate(*_shownCondition, false, true);
}

// The condition is looked up after the wait, not before it, so when two of these overlap both show
// the latest one.
Routine QuestView::ShowCurrentStepAfter(float seconds)
{
    co_await Seconds(seconds);
    if (_quest)
        ShowCurrentStep();
}

void QuestView::RefreshRows() const
{
    const int next = _quest->GetNextCondition();
    // -1 means that no condition is left, so the rows all count as completed. With 3 as the next,
    // rows below 3 are completed, row 3 is current and later ones are neither.
    for (const auto& [step, row] : _stepViews)
        row->Refresh(next == -1 || step < next, step == next);
}

// ---- Buttons

void QuestView::Collect()
{
    const Ref<Quests::Quest> quest = _quest; // the card may be in one of those windows
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    if (quest)
        quest->Collect();
}

void QuestView::ShowInfo()
{
    SoundManager::Play(&SoundManager::MenuTap);
    ShowQuestDetailsWindow(_quest, true);
}

void QuestView::OpenInQuestWindow()
{
    ShowQuestWindow(_quest);
}
