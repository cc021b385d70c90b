/*
 * Takes a quest through its steps, from set-up to reward. While a level is running, OnFrame polls
 * the steps, and progress goes through SkipToStep, which passes them one at a time, triggers other
 * quests and closes the quest after the last. The manager is asked to record each change, and the
 * code reads the state back to learn whether it was accepted; a refusal pauses the polling.
 * Collect then pays and spawns the quests that follow.
 */
#include "quests/Quest.h"

#include "frame/levels/SceneManifest.h"
#include "hud/HudWindows.h"
#include "hud/celebrations/CelebrationMenu.h"
#include "items/model/BaseItemScript.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialStep.h"
#include "reports/analytics/CustomEvents.h"
#include "store/Reward.h"
#include "ui/binding/StringExtensions.h"
#include "world/GameLevel.h"
#include "world/travel/ExpeditionMenu.h"

REGISTER_TYPE(Quests::Quest)

namespace Quests
{
// ---- Set-up

void Quest::OnCreated()
{
    Initialize(FindAbove<Managers::QuestManager>());
}

void Quest::Initialize(Managers::QuestManager* manager)
{
    _manager = manager;
    // Inactive children and those without a step are left out, so a step's index is its place in
    // _steps, not among the children.
    for (SceneObject* child : Object().Children())
        if (auto* step = child->IsActive() ? child->Find<IQuestStep>() : nullptr)
        {
            child->SetName(fmt::format("{} - {}", _steps.size(), child->Name()));
            _steps.push_back(step);
            // Must follow the push_back, because CountedCondition looks the new step up by the
            // last index. The comparison adds 1 or 0.
            _totalConditions += CountedCondition(StepCount() - 1) != nullptr;
        }
    CheckTriggers();
}

void Quest::CheckTriggers() const
{
    // The two lists are read in pairs, up to the end of the shorter: 5 steps and 3 quests make 3
    // pairs. Gaps are only logged here, and TriggerQuestsOf passes over them.
    for (std::size_t i = 0; i < std::min(triggerQuestsOnStepSteps.size(), triggerQuestsOnSteps.size()); ++i)
    {
        if (!triggerQuestsOnSteps[i])
            Log::Error("Quest {} has missing quest for quests on progress at index {}", ID(), i);
        if (!triggerQuestsOnStepSteps[i])
            Log::Error("Quest {} has missing quest step for quests on progress at index {}", ID(), i);
        else if (!triggerQuestsOnStepSteps[i]->Find<IQuestStep>())
            Log::Error("Quest {} has a non-quest step registered at for quests on progress at index {}", ID(), i);
    }
}

// ---- What it tells

std::shared_ptr<const QuestState> Quest::GetLatestState() const
{
    // The caller gets a copy, which later changes in the manager don't touch.
    const QuestState* state = _manager ? _manager->GetCurrentQuestState(*this) : nullptr;
    if (state)
        return std::make_shared<QuestState>(*state);
    // A collected quest has no entry any more, and must not look like one that hasn't begun.
    if (_manager && !DestroyOnCollect() && _manager->WasCollected(ID()))
        return std::make_shared<QuestState>(QuestState{StepCount(), {}, _totalConditions, false});
    return nullptr;
}

Purchasing::Reward Quest::Reward() const
{
    return {goldReward, gemsReward, energyReward, expReward, itemRewards, itemRewardCounts};
}

TutorialCondition* Quest::CountedCondition(int step) const
{
    // An index out of range gives null, as does a scripted step, so callers needn't test either
    // first.
    auto* condition = step >= 0 && step < StepCount() ? dynamic_cast<TutorialCondition*>(_steps[step]) : nullptr;
    return condition && !condition->isHiddenInstantFinish ? condition : nullptr;
}

int Quest::GetNextCondition() const
{
    for (int step = CurrentStep(); step < StepCount(); ++step)
        if (CountedCondition(step))
            return step;
    // Only scripted steps and hidden conditions are left, or no steps at all.
    return -1;
}

void Quest::SetIsUnread(bool)
{
    // The argument isn't looked at: a quest can be marked as read here, but not as unread.
    if (!IsUnread() || !_manager || !_manager->IsLive(*this))
        return;
    _manager->ReadQuest(*this);
    IsStateDirty = true;
    RaisePropertyChanged("IsUnread");
}

// ---- Going on

void Quest::OnFrame()
{
    const GameLevel* level = GameLevel::Current;
    if (!level || !level->IsSetup || level->IsTearingDown || !_manager || !_refusalPause.IsOver())
        return;
    // Any of these polls may finish the quest or begin the pause, so the state is tested again
    // before each one. Polling a finished quest could index past its last step.
    for (const auto poll :
         {&Quest::ListenAhead, &Quest::PollCurrentStep, &Quest::PollFallThroughSteps, &Quest::SkipWhatIsOvertaken})
        if (IsRunning() && !IsCompleted() && _refusalPause.IsOver())
            (this->*poll)();
}

/// A condition listens from its first check on, and some only on their own level.
void Quest::ListenAhead()
{
    // Runs once for each step and level, so the later conditions aren't all checked in every
    // frame. The results are dropped below, since the calls are made only to start the listening.
    if (_heardFromStep == CurrentStep() && _heardOnLevel.Get() == GameLevel::Current.Get())
        return;
    _heardFromStep = CurrentStep();
    _heardOnLevel = GameLevel::Current;
    for (int step = CurrentStep() + 1; step < StepCount(); ++step)
        if (TutorialCondition* condition = CountedCondition(step); condition && condition->countsAhead)
            condition->CheckConditions();
}

void Quest::PollCurrentStep()
{
    const int index = CurrentStep();
    IQuestStep& step = *_steps[index];
    // The exchange stores the index each time, but the component is looked up only when the step
    // has changed or none is held.
    if (std::exchange(debugCurrentStepIndex, index) != index || !debugCurrentStep)
        debugCurrentStep = dynamic_cast<Component*>(&step);

    const auto* scripted = dynamic_cast<TutorialStep*>(&step);
    const bool fallsThrough = scripted && scripted->isFallthroughStep;
    // Asked of a fall-through step too, because the asking is what makes it enter.
    const bool isMet = step.CheckConditions();
    // An unmet fall-through step goes on the list, and the quest moves on without it. If step 3 is
    // such a step, the current one becomes 4 while PollFallThroughSteps keeps asking 3.
    if (fallsThrough && !isMet)
    {
        _manager->AddFallThroughStep(*this, index);
        IsStateDirty = true;
    }
    if (fallsThrough || isMet)
        SkipToStep(index + 1);
}

void Quest::PollFallThroughSteps()
{
    // Met steps are gathered first and removed together, so this loop doesn't shift the entries it
    // is walking. An index that is out of range counts as met, which clears it from the list.
    std::vector<int> met;
    for (std::size_t i = 0; i < FallThroughSteps().size(); ++i) // a step's action may replace the list
        if (const int index = FallThroughSteps()[i];
            index < 0 || index >= StepCount() || _steps[index]->CheckConditions())
            met.push_back(index);
    if (met.empty())
        return;
    const std::size_t before = FallThroughSteps().size();
    _manager->RemoveFallThroughSteps(*this, met);
    IsStateDirty = true;
    // An unchanged length means that the removal was refused; without the pause it would be tried
    // again in the next frame.
    if (FallThroughSteps().size() == before)
        _refusalPause.Begin();
}

/// The run of skippable steps that begins with the current one is passed up to its last condition that is met, and as a
/// whole when a condition behind it is.
void Quest::SkipWhatIsOvertaken()
{
    // A scripted step that is current is left to finish and isn't jumped over.
    if (!canSkipConditionSteps || !dynamic_cast<TutorialCondition*>(_steps[CurrentStep()]))
        return;
    // Say steps 2 to 4 are skippable, 5 is not, and 2 is current. If only 3 is met, the target is
    // 3 and the quest goes to 4. If 5 is met, the target is runEnd, 4, and the quest goes to 5.
    // When the current step can't be skipped, runEnd stays -1 and nothing is passed.
    int runEnd = -1, target = -1;
    bool isPastRun = false;
    for (int index = CurrentStep(); index < StepCount(); ++index)
    {
        isPastRun = isPastRun || !_steps[index]->IsSkippable();
        if (!isPastRun)
            runEnd = index;
        // Only conditions are asked, since asking a scripted step ahead of its turn would start
        // it.
        if (auto* condition = dynamic_cast<TutorialCondition*>(_steps[index]);
            condition && condition->CheckConditions())
        {
            target = runEnd;
            if (isPastRun)
                break;
        }
    }
    if (target != -1)
        SkipToStep(target + 1);
}

void Quest::SkipToStep(int stepToSkipTo)
{
    int target = std::clamp(stepToSkipTo, 0, StepCount());
    // Hidden conditions right behind the target are passed along with it: with 4 hidden and 5
    // counted, a target of 4 becomes 5.
    while (target < StepCount() && dynamic_cast<TutorialCondition*>(_steps[target]) && !CountedCondition(target))
        ++target;
    const int first = CurrentStep();
    if (target <= first || !_manager)
        return;

    // Each pass must raise the current step or return false, so the loop ends at the target or at
    // the first refusal.
    while (CurrentStep() < target && PassCurrentStep())
        ;
    // The end is read after the loop, so only steps that were really passed trigger quests. From 1
    // towards 5 with a refusal at 3, these are 1 and 2.
    for (int step = first, end = CurrentStep(); step < end; ++step)
        TriggerQuestsOf(step);
    if (!IsCompleted())
        return;
    Completed.Raise(*this);
    Object().SetActive(false);
    // An invisible quest collects itself at once, and Collect then shows no celebration.
    if (invisible)
        Collect();
}

/// False when the game state refuses.
bool Quest::PassCurrentStep()
{
    // Step and condition are taken before the manager moves the quest on, as the clean-up below is
    // for the step just left.
    const int step = CurrentStep();
    TutorialCondition* condition = CountedCondition(step);
    _manager->CompleteQuestStep(*this, step, condition != nullptr);
    IsStateDirty = true;
    // The step not having moved is the only sign of a refusal. Clean-up, log and event are then
    // left out, so the step stays as it was for the next try.
    if (CurrentStep() <= step)
    {
        _refusalPause.Begin();
        return false;
    }
    // A fall-through step isn't abandoned, because it may still be on the list, waiting to be met.
    if (condition)
        condition->Cleanup();
    else if (auto* scripted = dynamic_cast<TutorialStep*>(_steps[step]); scripted && !scripted->isFallthroughStep)
        scripted->Abandon();
    AnalyticsEventService::CustomEvents::LogQuestProgress(*this);
    CompletedStep.Raise(*this, step);
    return true;
}

void Quest::TriggerQuestsOf(int step) const
{
    // Steps are matched by object, not by index. One step may stand in several pairs, and each of
    // their quests is then spawned.
    for (std::size_t i = 0; i < std::min(triggerQuestsOnStepSteps.size(), triggerQuestsOnSteps.size()); ++i)
        if (triggerQuestsOnSteps[i] && triggerQuestsOnStepSteps[i] &&
            triggerQuestsOnStepSteps[i]->Find<IQuestStep>() == _steps[step])
            _manager->SpawnUnlessReceived(triggerQuestsOnSteps[i]->ID());
}

// ---- The end

void Quest::Collect()
{
    if (!_manager || !_manager->IsLive(*this) || !IsCompleted())
        return;
    // Comes first because the level unlocked below is handed the celebration, which is null for an
    // invisible quest.
    CelebrationMenu* celebration = invisible ? nullptr : Celebrate();
    Collected.Raise(*this);
    for (const Ref<Quest>& next : questsOnComplete)
        if (next)
            _manager->SpawnUnlessReceived(next->ID());
    if (unlockLevelOnComplete)
        ExpeditionMenu::Unlock(*unlockLevelOnComplete, celebration);
    if (DestroyOnCollect())
        Destroy(&Object());
    else
        Object().SetActive(false);
}

/// The celebration pays.
CelebrationMenu* Quest::Celebrate() const
{
    Purchasing::Reward granted = Reward();
    // This copy serves only the log. The celebration is still given the full expReward.
    granted.expAmount = 0;
    granted.LogGranted(TypeInfo::Of(*this).shortName + "_" + ID(), nullptr);
    CelebrationMenu* celebration =
        ShowCelebrationMenu(kLocalizationKey_Quest_Complete, icon, 0, energyReward, gemsReward, goldReward, expReward,
                            itemRewards, itemRewardCounts, &reputationRewards);
    if (celebration)
        celebration->ShowSubtitle(StringExtensions::GetLocalizedString(displayName));
    return celebration;
}

void Quest::Cancel()
{
    // Raised before the object is destroyed, so that listeners get a quest they can still read.
    Cancelled.Raise(*this);
    Destroy(&Object());
}

void Quest::CancelAndReassign()
{
    Cancel();
    _manager->SpawnQuest(ID());
}
}
