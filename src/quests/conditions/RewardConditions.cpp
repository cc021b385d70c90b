// Conditions on rewards that the player takes.

#include "hud/celebrations/CelebrationMenu.h"
#include "progression/chests/DailyLogInManager.h"
#include "progression/chests/DailyLogInWorldViewScript.h"
#include "progression/compendium/CompendiumManager.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/ListeningCondition.h"
#include "quests/windows/QuestWindows.h"
#include "ui/menus/UIManager.h"
#include "world/GameLevel.h"

namespace
{
/// The reward for any discovery is taken, or none is left to take.
class ClaimCompendiumItemCondition : public ListeningCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Open the Compendium";

    DESCRIBE(ClaimCompendiumItemCondition, (TutorialCondition), ())

private:
    void Listen() override { WaitFor(AppInterface::CompendiumManager->ItemRewardClaimed); }
    // With nothing left to unlock it is met at once, so a player who has claimed all rewards is
    // not stuck waiting for an event.
    bool IsMet() const override { return _occurred || !AppInterface::CompendiumManager->HasUnlockableItems(); }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
};
REGISTER_TYPE(ClaimCompendiumItemCondition)

/// A quest is collected, and its celebration is over.
class CollectQuestTutorialCondition : public ListeningCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Collect quest rewards!";

    Ref<Quests::Quest> requiredQuest; // none: any
    // Has an effect only with a requiredQuest, as there is no single earlier collection to look up
    // for "any".
    bool includeAlreadyCompleted = false;

    DESCRIBE(CollectQuestTutorialCondition, (TutorialCondition), (requiredQuest, includeAlreadyCompleted))

private:
    // Holds only until listening starts. From then on a collection must come through the event, or
    // the quest would count as collected while its celebration is still open.
    bool WasCollectedBefore() const
    {
        return !_listening && includeAlreadyCompleted && requiredQuest &&
               AppInterface::QuestManager->WasCollected(requiredQuest->Name());
    }
    bool IsMetForGood() override { return WasCollectedBefore(); }
    // A quest that was collected earlier sends no new event to wait for, so listening is skipped
    // and WasCollectedBefore keeps answering.
    bool CanListen() const override { return !WasCollectedBefore(); }
    void Listen() override
    {
        // Quests are matched by name, as in the lookups of the quest manager, and not by object.
        // Without a requiredQuest the first one collected will do.
        WaitFor(AppInterface::QuestManager->QuestCollected,
                [this](Quests::Quest& quest) { return !requiredQuest || quest.Name() == requiredQuest->Name(); });
    }
    bool IsMet() const override
    {
        // The earlier collection needs no wait for a celebration; one heard just now does.
        return WasCollectedBefore() || (_occurred && !AppInterface::UIManager->GetMenuOfType<CelebrationMenu>());
    }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }

    // The way is that of the other quest's next task, or to its reward.
    Quests::Quest* Awaited() const
    {
        // Null when no quest is named or the manager has no live one by that name; the find button
        // is then hidden.
        return requiredQuest ? AppInterface::QuestManager->LiveQuest(requiredQuest->Name()) : nullptr;
    }
    bool ShouldShowFindButton() const override { return Awaited() != nullptr; }
    void FindAction() override
    {
        Quests::Quest* quest = Awaited();
        TutorialCondition* next = quest ? quest->CountedCondition(quest->GetNextCondition()) : nullptr;
        // The other quest's next task leads the way if it can show one. If there is no such task,
        // or it has no find button, the quest's window opens instead.
        if (next && next->ShouldShowFindButton())
            next->FindAction();
        else if (quest)
            ShowQuestWindow(quest);
    }
};
REGISTER_TYPE(CollectQuestTutorialCondition)

class DailyChestCollectedCondition : public TutorialCondition
{
public:
    static constexpr const char* kLocalizationKey_Default_Description = "Collect your daily chest.";

    DESCRIBE(DailyChestCollectedCondition, (TutorialCondition), ())

private:
    // Met whenever no chest is ready, so it also holds for a player who took today's chest before
    // this step began.
    bool CheckConditions() override { return !AppInterface::DailyLogInManager->ReadyToCollect(); }
    std::string DefaultDescription() const override { return Localized(kLocalizationKey_Default_Description); }
    bool ShouldShowFindButton() const override
    {
        // Unless the condition is meant for another level the button is offered outright;
        // otherwise the base class decides.
        return !IsMeantElsewhere() || TutorialCondition::ShouldShowFindButton();
    }
    void FindInLevel() override
    {
        // A level without a chest view leaves the call without effect.
        if (const auto* chest = GameLevel::Current->FindBelow<DailyLogInWorldViewScript>())
            PointAtSign(*chest->ChestObject);
    }
};
REGISTER_TYPE(DailyChestCollectedCondition)
}
