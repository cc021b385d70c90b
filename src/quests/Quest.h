#pragma once

#include "backend/services/state/QSPersistedObject.h"
#include "engine/core/RetryPause.h"
#include "engine/core/Sprite.h"
#include "progression/reputation/ReputationReward.h"
#include "quests/QuestState.h"

class BaseItemScript;
class CelebrationMenu;
class GameLevel;
class IQuestStep;
class SceneManifestEntry;
class TutorialCondition;

namespace Managers
{
class QuestManager;
}
namespace Purchasing
{
struct Reward;
}

namespace Quests
{
enum class QuestCategory
{
    Story,
    Bonus,
    Event
};
DESCRIBE_ENUM(QuestCategory, Story, Bonus, Event)

/// Something to do, step by step, and what it earns. Its steps are its active children, in their order.
class Quest : public QSPersistedObject<QuestState>
{
public:
    static constexpr const char* kLocalizationKey_Quest_Complete = "Quest Complete!";

    // What it earns
    std::vector<Ref<BaseItemScript>> itemRewards;
    std::vector<int> itemRewardCounts; // beside them
    int goldReward = 0, energyReward = 0, gemsReward = 0, expReward = 0;
    std::vector<ReputationReward> reputationRewards;
    Ref<SceneManifestEntry> unlockLevelOnComplete;

    // How it is shown
    Sprite icon;
    Ref<BaseItemScript> questGiver;
    std::string displayName, description;
    int uiPriority = 0;
    QuestCategory category = QuestCategory::Story;
    bool invisible = false; // never listed; collects itself and pays nothing
    int showPopupStep = 0;  // after so many steps the quest window opens; 0: never

    // Its place in the story
    bool canSkipConditionSteps = true;
    std::vector<Ref<SceneObject>> triggerQuestsOnStepSteps; // passing one of these steps
    std::vector<Ref<Quest>> triggerQuestsOnSteps;           // starts the quest beside it
    std::vector<Ref<Quest>> questsOnComplete;
    Ref<Quest> questPrereq; // these two count for quests in the QuestsPrereqRegistry
    Ref<BaseItemScript> itemPrereq;

    Event<Quest&, int> CompletedStep;
    Event<Quest&> Completed, Collected, Cancelled;

    /// The name of its template.
    std::string ID() const override { return Name(); }
    const std::vector<IQuestStep*>& Steps() const { return _steps; }
    int StepCount() const { return int(_steps.size()); }
    int CurrentStep() const { return std::max(0, InternalState().currentStep); }
    bool IsCompleted() const { return CurrentStep() >= StepCount(); }
    const std::vector<int>& FallThroughSteps() const { return InternalState().fallThroughSteps; }
    Purchasing::Reward Reward() const;

    // The steps that the player counts: conditions, but for those that finish unseen.
    int TotalConditions() const { return _totalConditions; }
    /// An update may have added some before those that were met.
    int CompletedConditions() const { return std::min(InternalState().completedConditions, _totalConditions); }
    TutorialCondition* CountedCondition(int step) const;
    /// The first of them from the current step on; -1 when none is left.
    int GetNextCondition() const;

    bool IsUnread() const { return InternalState().isUnread; }
    /// Marks it read, whatever the value.
    void SetIsUnread(bool);

    /// Passes every step before this one.
    void SkipToStep(int stepToSkipTo);
    /// Pays and ends it, once, when it is completed.
    void Collect();
    /// Takes it away as if it had never come.
    void Cancel();
    void CancelAndReassign();

    // For a look at a running quest.
    int debugCurrentStepIndex = 0;
    Ref<Component> debugCurrentStep;

    DESCRIBE(Quest, (ObservableComponent),
             (itemRewards, itemRewardCounts, goldReward, energyReward, gemsReward, expReward, reputationRewards,
              unlockLevelOnComplete, icon, questGiver, displayName, description, uiPriority, category, invisible,
              showPopupStep, canSkipConditionSteps, triggerQuestsOnStepSteps, triggerQuestsOnSteps, questsOnComplete,
              questPrereq, itemPrereq, CurrentStep, IsCompleted, IsUnread, SetIsUnread, Collect, CancelAndReassign))

protected:
    void OnCreated() override;
    void OnFrame() override;
    std::shared_ptr<const QuestState> GetLatestState() const override;
    virtual bool DestroyOnCollect() const { return true; }
    /// Finds the steps.
    void Initialize(Managers::QuestManager* manager);

    // Its own, since saved quests come to life before anybody else can reach the manager.
    Ref<Managers::QuestManager> _manager;

private:
    void CheckTriggers() const;
    void ListenAhead();
    void PollCurrentStep();
    void PollFallThroughSteps();
    void SkipWhatIsOvertaken();
    bool PassCurrentStep();
    void TriggerQuestsOf(int step) const;
    CelebrationMenu* Celebrate() const;

    std::vector<IQuestStep*> _steps; // on its children, so they live as long
    int _totalConditions = 0;
    int _heardFromStep = -1;
    Ref<GameLevel> _heardOnLevel;
    RetryPause _refusalPause;
};
}
