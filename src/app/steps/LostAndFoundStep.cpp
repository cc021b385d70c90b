#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/ExecutionStep.h"
#include "items/kinds/Decoration.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Repairable.h"
#include "items/model/ItemFactory.h"
#include "items/storage/ItemOverflowBubble.h"
#include "items/storage/ItemTransportManager.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/reputation/Reputation.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/actions/CreateItems.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialManager.h"

namespace
{
ItemData* FirstOn(const std::string& level, const BaseItemScript& kind)
{
    for (const auto& [id, record] : AppInterface::PersistenceManager->ItemsForLevel(level))
        if (record->templateID == kind.uniqueId)
            return record.get();
    return nullptr;
}

/// In the pantry, on any board or beside it, or on the way home.
bool IsOwned(const BaseItemScript& kind)
{
    const auto isIt = [&](const std::shared_ptr<ItemData>& record) { return record->templateID == kind.uniqueId; };
    if (kind.HasAnyStored() || std::ranges::any_of(AppInterface::ItemTransportManager->StoredItems(), isIt))
        return true;
    PersistenceManager& save = *AppInterface::PersistenceManager;
    for (const std::string& level : save.ValidLevels())
    {
        if (FirstOn(level, kind))
            return true;
        for (const auto& [id, state] : save.GetLevelData(level).persistedObjects)
            if (const auto bubble = std::dynamic_pointer_cast<ItemOverflowBubbleState>(state);
                bubble && std::ranges::any_of(bubble->storedItems, isIt))
                return true;
    }
    return false;
}

/// The player had it, and has no way to get rid of it.
bool IsLost(const BaseItemScript& kind)
{
    return !kind.isSafeToDelete && kind.IsDiscovered() && !IsOwned(kind);
}

/// Used as often as one likes.
bool StaysForGood(const BaseItemScript& kind)
{
    const auto* plant = kind.Find<Harvestable>();
    return kind.Find<ApplianceScript>() || kind.Find<Decoration>() || (plant && !plant->hasLimitedCharges);
}

void Tell(const std::string& found)
{
    Log::Warning("The town had lost {}, and has it back.", found);
}

/// Some killed games have saved what the story has given, repaired and paid, but not the town that had it, and so have
/// games on a full disk. All of that comes once, and the story goes on as if it were there: so it is there again.
class LostAndFoundStep : public ExecutionStep, public IStartupStep
{
public:
    void StartupExecution(ExecutionStepQueue&, const StepMetadata&) override
    {
        const Managers::QuestManager& manager = *AppInterface::QuestManager;
        const std::vector<std::string> past = manager.PastQuests(); // what is given back may bring quests
        std::vector<std::string> quests = past;
        for (const auto& [name, state] : manager.CurrentQuestStates())
            quests.push_back(name);
        for (const std::string& name : quests)
            if (const Quests::Quest* quest = manager.FindTemplate(name))
                LookFor(*quest);
        LookFor(*AppInterface::TutorialManager); // its quest stands in the scene
        RaiseReputations(past);
    }

    DESCRIBE(LostAndFoundStep, (ExecutionStep), ())

private:
    static void LookFor(const Quests::Quest& quest)
    {
        for (const TutorialCondition* task : quest.Object().FindAllBelow<TutorialCondition>())
            if (const auto* broken = task->customItemToFocus ? task->customItemToFocus->Find<Repairable>() : nullptr)
                for (const std::string& level : AppInterface::PersistenceManager->ValidLevels())
                    Mend(*broken, level);

        for (const BaseItemScript* reward : quest.itemRewards)
            BringBack(reward);
        for (const CreateItems* gift : quest.Object().FindAllBelow<CreateItems>())
            for (const int id : gift->itemIDsToCreate)
                BringBack(ItemFactory::GetPrefabBaseItem(id));
    }

    /// To what these quests have paid, at least.
    static void RaiseReputations(const std::vector<std::string>& quests)
    {
        std::map<Reputation*, int> paid;
        for (const std::string& name : quests)
            if (const Quests::Quest* quest = Managers::QuestManager::FindTemplate(name))
                for (const ReputationReward& reward : quest->reputationRewards)
                    paid[reward.reputation] += reward.rewardAmount;
        for (const auto& [reputation, amount] : paid)
            if (reputation && reputation->MutableValue() < amount)
            {
                Tell(reputation->Name());
                reputation->SetMutableValue(amount);
            }
    }

    /// What stands there broken though it was whole already becomes so again, or goes when the whole one is there, too.
    static void Mend(const Repairable& broken, const std::string& level)
    {
        ItemData* record = FirstOn(level, *broken.BaseItem());
        if (!record)
            return;
        if (!broken.repairedItem || !broken.repairedItem->IsDiscovered())
            return BringBackPartOf(broken, level);
        Tell(broken.repairedItem->Name());
        if (StandsRepaired(broken, level))
            AppInterface::PersistenceManager->ItemsForLevel(level).erase(record->instanceID);
        else
        {
            record->templateID = broken.repairedItem->uniqueId;
            record->componentData.clear();
            record->reinitializeOnNextLoad = true;
        }
        AppInterface::PersistenceManager->SetLevelDirty(level);
    }

    static bool StandsRepaired(const Repairable& broken, const std::string& level)
    {
        const BaseItemScript* next = broken.repairedItem;
        const auto* further = next ? next->Find<Repairable>() : nullptr;
        return next && (FirstOn(level, *next) || (further && StandsRepaired(*further, level)));
    }

    static void BringBackPartOf(const Repairable& broken, const std::string& level)
    {
        const BaseItemScript* part = broken.ActualRequiredItem();
        const auto state = broken.StateOn(level);
        if (!part || !IsLost(*part) || (state && state->isRepairing))
            return;
        Tell(part->Name());
        AppInterface::StoredItemManager->AddItemID(part->uniqueId, broken.ActualRequiredItemCount());
    }

    /// It comes on the truck, as from a journey.
    static void BringBack(const BaseItemScript* gift)
    {
        if (!gift || !StaysForGood(*gift) || !IsLost(*gift))
            return;
        Tell(gift->Name());
        AppInterface::ItemTransportManager->AddItemData(ItemData::Create(gift->uniqueId, {0, 0}, false));
    }
};
REGISTER_TYPE(LostAndFoundStep)
}
