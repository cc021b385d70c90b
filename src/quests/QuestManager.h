#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "quests/QuestState.h"

#include <map>

class TappyHand;

namespace Quests
{
class Quest;
class QuestManagerViewModel;
}

namespace Managers
{
/// Hands out quests when their time has come, and keeps those that the player has.
class QuestManager : public QSPersistedManager<Quests::QuestManagerState>
{
public:
    using Quest = Quests::Quest;

    std::vector<std::string> externalQuestNames{"TutorialManager"}; // stand in the scene and are never spawned
    std::vector<Ref<Quest>> levelUnlockedQuests;
    std::vector<int> questsUnlockedAtLevels; // beside them
    Ref<TappyHand> handOnFound;              // what a task's find button puts on the thing that it finds
    Ref<TappyHand> handOnPieces;             // the same on pieces that are to be merged
    Ref<SceneObject> handOnFoundSign;        // and below the signpost of a cloud

    Event<Quest&> QuestActivated, QuestCompleted, QuestCollected, QuestRemoved;

    /// In the order in which they came, the tutorial among them.
    const std::vector<Ref<Quest>>& CurrentQuests() const { return _currentQuests; }
    const std::vector<Ref<Quest>>& CollectableQuests() const { return _collectableQuests; }
    const std::shared_ptr<Quests::QuestManagerViewModel>& ViewModel() const { return _viewModel; }
    const auto& CurrentQuestStates() const { return InternalState().currentQuestStates; }
    const std::vector<std::string>& PastQuests() const { return InternalState().pastQuests; }

    Quest* LiveQuest(const std::string& questName) const;
    bool IsLive(const Quest& quest) const;
    bool WasCollected(const std::string& questName) const;
    bool HasEverReceivedQuest(const std::string& questName) const;
    bool HasEverReceivedQuest(const Quest& questPrefab) const;
    /// Good until the next action.
    const Quests::QuestState* GetCurrentQuestState(const Quest& quest) const;
    /// None when this version has no such quest.
    static const Quest* FindTemplate(const std::string& questName);

    /// None when it is live already or has no template under Quests/. A saved quest goes on where it was.
    Quest* SpawnQuest(const std::string& questName, bool isSaved = false);
    Quest* SpawnQuest(const Quest& questPrefab);
    void SpawnUnlessReceived(const std::string& questName);
    void RegisterExternalQuest(Quest& externalQuest);
    void TryUnlockQuestsForPrereqItem(int itemUniqueId);

    // What a quest has to say to the game state.
    void InitializeQuest(const Quest& quest);
    void ReadQuest(const Quest& quest);
    void CompleteQuestStep(const Quest& quest, int stepNum, bool isTutorialCondition);
    void AddFallThroughStep(const Quest& quest, int fallThroughStepNumber);
    void RemoveFallThroughSteps(const Quest& quest, const std::vector<int>& fallThroughStepNumbers);

    void Initialize() override;

    DESCRIBE(QuestManager, (ObservableComponent),
             (levelUnlockedQuests, questsUnlockedAtLevels, handOnFound, handOnPieces, handOnFoundSign, ViewModel))

private:
    std::string StateModelName() const override { return "Quest"; }
    bool ShouldAutoUpdateState() const override { return false; }
    void OnFrame() override;
    void OnDestroyed() override;

    void SetUpPrerequisites();
    void AddPrerequisiteOf(const Quest& questPrefab);
    void Follow(Quest& quest);
    void Activate(Quest& quest);
    void PlayerLeveledUp();
    void Completed(Quest& quest);
    void Collected(Quest& quest);
    void Cancelled(Quest& quest);

    std::vector<Ref<Quest>> _currentQuests, _collectableQuests;
    std::vector<Ref<Quest>> _overdue; // invisible ones that came to life completed
    std::shared_ptr<Quests::QuestManagerViewModel> _viewModel;
    std::map<std::string, std::vector<std::string>> _questPrereqMapping;
    std::map<int, std::vector<std::string>> _itemPrereqMapping;
};
}
