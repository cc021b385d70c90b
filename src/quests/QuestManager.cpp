/*
 * Turns quest names into live quests and follows them until they are collected or cancelled.
 * SpawnQuest and RegisterExternalQuest both go through Follow, which lists the quest and listens
 * to it, and then Activate, which announces it and sorts out one that is completed already. The
 * quest's own events come back to Completed, Collected and Cancelled, which update the lists and
 * pass the news on. Progress is reported as named actions that carry the quest's ID. Collected
 * quests, discovered items and new levels can bring further quests.
 */
#include "quests/QuestManager.h"

#include "engine/content/Content.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/Quest.h"
#include "quests/QuestsPrereqRegistry.h"
#include "quests/hints/TappyHand.h"
#include "quests/windows/QuestManagerViewModel.h"
#include "world/GameLevel.h"

REGISTER_TYPE(Quests::QuestState)
REGISTER_TYPE(Quests::QuestManagerState)
REGISTER_TYPE(Managers::QuestManager)

namespace Managers
{
// ---- Life

void QuestManager::Initialize()
{
    QSPersistedManager::Initialize();
    // The loop runs over a copy, since a quest coming to life may send actions that change the
    // saved states.
    for (const auto saved = CurrentQuestStates(); const auto& entry : saved)
        Guarded("A saved quest could not go on", [&] { SpawnQuest(entry.first, true); });
    AppInterface::PlayerLevelManager->LeveledUp.Add(this, &QuestManager::PlayerLeveledUp);
    _viewModel = std::make_shared<Quests::QuestManagerViewModel>(*this);
    AppInterface::CompendiumManager->ItemDiscovered.Add(this, &QuestManager::TryUnlockQuestsForPrereqItem);
    // Comes after the saved quests: SpawnUnlessReceived looks for live ones, and would otherwise
    // start a saved quest afresh.
    SetUpPrerequisites();
}

void QuestManager::OnFrame()
{
    if (_overdue.empty() || !GameLevel::Current)
        return;
    // The list is emptied before the loop: Collect can spawn waiting quests, and an invisible one
    // that is completed at once lands in _overdue again, to be collected in a later frame.
    for (const Ref<Quest>& quest : std::exchange(_overdue, {}))
        if (quest)
            quest->Collect();
}

void QuestManager::OnDestroyed()
{
    // Others may still share the view model, so it is torn down here rather than left to its last
    // owner. It is null if Initialize hasn't run.
    if (_viewModel)
        _viewModel->TearDown();
}

// ---- Questions

Quests::Quest* QuestManager::LiveQuest(const std::string& questName) const
{
    const auto found = std::find_if(_currentQuests.begin(), _currentQuests.end(),
                                    [&](const Ref<Quest>& quest) { return quest && quest->Name() == questName; });
    return found == _currentQuests.end() ? nullptr : found->Get();
}

bool QuestManager::IsLive(const Quest& quest) const
{
    return LiveQuest(quest.Name()) == &quest;
}

bool QuestManager::WasCollected(const std::string& questName) const
{
    return std::ranges::find(PastQuests(), questName) != PastQuests().end();
}

bool QuestManager::HasEverReceivedQuest(const std::string& questName) const
{
    return WasCollected(questName) || LiveQuest(questName);
}

bool QuestManager::HasEverReceivedQuest(const Quest& questPrefab) const
{
    return HasEverReceivedQuest(questPrefab.Name());
}

const Quests::QuestState* QuestManager::GetCurrentQuestState(const Quest& quest) const
{
    for (const auto& [id, state] : CurrentQuestStates())
        if (id == quest.Name())
            return &state;
    return nullptr;
}

/// Names come out of saves, too: none may lead out of the quests' folder.
const Quests::Quest* QuestManager::FindTemplate(const std::string& questName)
{
    // Refuses a slash, backslash or dot anywhere in the name: "../Items/Axe" finds nothing, and
    // neither does "Harvest.2".
    const bool isPlainName = questName.find_first_of("/\\.") == questName.npos;
    const SceneObject* found = isPlainName ? Content::FindTemplate("Quests/" + questName) : nullptr;
    return found ? found->Find<Quest>() : nullptr;
}

// ---- Handing out

Quests::Quest* QuestManager::SpawnQuest(const std::string& questName, bool isSaved)
{
    // A save may hold the state of an external quest; the quest itself comes through
    // RegisterExternalQuest instead.
    if (std::ranges::find(externalQuestNames, questName) != externalQuestNames.end())
        return nullptr;
    if (LiveQuest(questName))
    {
        Log::Warning("Trying to add quest {} which appears to be already active.", questName);
        return nullptr;
    }
    const Quest* prefab = FindTemplate(questName);
    if (!prefab)
    {
        Log::Warning("There is no quest {} in this version. What is saved of it is kept.", questName);
        return nullptr;
    }

    Quest& quest = Instantiate(*prefab, &Object());
    // ID() is this name, and the state and the actions go by it, so it is set before the quest is
    // followed or initialized.
    quest.Object().SetName(questName);
    Follow(quest);
    quest.Cancelled.Add(this, &QuestManager::Cancelled);
    // A new quest is initialized before Activate asks for its current step; a saved one keeps the
    // progress it has.
    if (!isSaved)
        InitializeQuest(quest);
    Activate(quest);
    return &quest;
}

Quests::Quest* QuestManager::SpawnQuest(const Quest& questPrefab)
{
    return SpawnQuest(questPrefab.Name());
}

void QuestManager::SpawnUnlessReceived(const std::string& questName)
{
    if (!HasEverReceivedQuest(questName))
        SpawnQuest(questName);
}

void QuestManager::RegisterExternalQuest(Quest& externalQuest)
{
    Follow(externalQuest);
    Activate(externalQuest);
}

void QuestManager::Follow(Quest& quest)
{
    _currentQuests.emplace_back(&quest);
    quest.Collected.Add(this, &QuestManager::Collected);
    quest.Completed.Add(this, &QuestManager::Completed);
}

void QuestManager::Activate(Quest& quest)
{
    quest.IsStateDirty = true;
    // Saved at step 5 and now 3 steps long, a quest is caught here and also counts as completed
    // below, as 5 >= 3.
    if (quest.CurrentStep() > quest.StepCount())
        Log::Warning("Quest {} has fewer steps than when it was saved. It counts as completed.", quest.ID());
    QuestActivated.Raise(quest);
    // QuestCompleted isn't raised for a quest that arrives completed, so it is sorted by hand: a
    // visible one waits to be collected, an invisible one for OnFrame.
    if (quest.IsCompleted())
        (quest.invisible ? _overdue : _collectableQuests).emplace_back(&quest);
}

// ---- What brings a quest

void QuestManager::SetUpPrerequisites()
{
    const auto* registry = QuestsPrereqRegistry::Instance();
    if (!registry)
        return Log::Error("No quest prereq registry found");
    for (const Ref<Quest>& prefab : registry->questsWithPrereqs)
        if (prefab)
            AddPrerequisiteOf(*prefab);
}

void QuestManager::AddPrerequisiteOf(const Quest& questPrefab)
{
    const std::string& name = questPrefab.Name();
    const Quest* quest = questPrefab.questPrereq;
    const BaseItemScript* item = questPrefab.itemPrereq;
    if (!quest && !item)
        return Log::Error("Quest {} has no prereqs but is in prereq registry.", name);
    if (quest && item)
        Log::Error("Quest {} has both quest and item prereq, only quest prereq will be used.", name);

    (quest ? _questPrereqMapping[quest->Name()] : _itemPrereqMapping[item->uniqueId]).push_back(name);
    // A prerequisite met in an earlier session may not be announced again, so it is checked right
    // away.
    if ((!quest || WasCollected(quest->Name())) &&
        (!item || AppInterface::CompendiumManager->IsItemUnlocked(item->uniqueId)))
        SpawnUnlessReceived(name);
}

void QuestManager::TryUnlockQuestsForPrereqItem(int itemUniqueId)
{
    if (const auto waiting = _itemPrereqMapping.find(itemUniqueId); waiting != _itemPrereqMapping.end())
        for (const std::string& name : waiting->second)
            SpawnUnlessReceived(name);
}

void QuestManager::PlayerLeveledUp()
{
    const int level = AppInterface::PlayerLevelManager->CurrentLevel();
    // The two lists are paired by index, and the shorter one sets the limit. With levels 3, 5, 5,
    // reaching 5 brings the second and third quest.
    for (std::size_t i = 0; i < std::min(levelUnlockedQuests.size(), questsUnlockedAtLevels.size()); ++i)
        if (questsUnlockedAtLevels[i] == level && levelUnlockedQuests[i])
            SpawnQuest(*levelUnlockedQuests[i]);
}

// ---- How a quest ends

void QuestManager::Completed(Quest& quest)
{
    // Listed first, so that listeners to QuestCompleted find it among the collectable ones.
    _collectableQuests.emplace_back(&quest);
    QuestCompleted.Raise(quest);
}

void QuestManager::Collected(Quest& quest)
{
    DoAction("CollectQuestAction", {{"questID", quest.ID()}});
    std::erase(_collectableQuests, &quest);
    // Raised while the quest is still among CurrentQuests; QuestRemoved follows once it is gone.
    QuestCollected.Raise(quest);
    std::erase(_currentQuests, &quest);
    QuestRemoved.Raise(quest);
    if (const auto waiting = _questPrereqMapping.find(quest.ID()); waiting != _questPrereqMapping.end())
        for (const std::string& name : waiting->second)
            SpawnUnlessReceived(name);
}

// Unlike collecting, this raises no QuestCollected and starts no waiting quests.
void QuestManager::Cancelled(Quest& quest)
{
    if (AppInterface::DataManager)
        AppInterface::DataManager->DoAction("CancelQuestAction", {{"questID", quest.ID()}});
    std::erase(_collectableQuests, &quest);
    std::erase(_currentQuests, &quest);
    QuestRemoved.Raise(quest);
}

// ---- The game state

void QuestManager::InitializeQuest(const Quest& quest)
{
    DoAction("InitializeQuestAction", {{"questID", quest.ID()}});
}

void QuestManager::ReadQuest(const Quest& quest)
{
    DoAction("ReadQuestAction", {{"questID", quest.ID()}});
}

void QuestManager::CompleteQuestStep(const Quest& quest, int stepNum, bool isTutorialCondition)
{
    DoAction("CompleteQuestStepAction",
             {{"questID", quest.ID()}, {"stepNum", stepNum}, {"isTutorialCondition", isTutorialCondition}});
}

void QuestManager::AddFallThroughStep(const Quest& quest, int fallThroughStepNumber)
{
    DoAction("AddQuestFallThroughStepAction",
             {{"questID", quest.ID()}, {"fallThroughStepNumber", fallThroughStepNumber}});
}

void QuestManager::RemoveFallThroughSteps(const Quest& quest, const std::vector<int>& fallThroughStepNumbers)
{
    // One action carries all the numbers, whereas adding sends one action for each step.
    DoAction("RemoveQuestFallThroughStepsAction",
             {{"questID", quest.ID()}, {"fallThroughStepNumbers", fallThroughStepNumbers}});
}
}
