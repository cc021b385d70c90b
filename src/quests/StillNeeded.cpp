#include "quests/StillNeeded.h"

#include "items/info/ObtainingAndUsageInfo.h"
#include "items/kinds/Repairable.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "quests/LevelItems.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialManager.h"
#include "ui/menus/UIManager.h"

#include <set>

namespace
{
std::string Localized(const std::string& key, const auto&... args)
{
    return StringExtensions::GetLocalizedString(key, args...);
}

/// Cooked, or merged from other ingredients. What grows comes back in minutes.
bool IsMade(const BaseItemScript& kind)
{
    const ObtainingAndUsageInfo& info = *kind.ObtainingUsage();
    const auto isIngredient = [](const BaseItemScript* part) { return StoredItemManager::GoesToPantry(*part); };
    const auto isFound = [](const BaseItemScript* producer) { return producer->IsDiscovered(); };
    return AppInterface::OrderStatusManager->RecipeToMake(kind) ||
           (std::ranges::any_of(info.MergeableFrom, isIngredient) &&
            std::ranges::none_of(info.HarvestableFrom, isFound));
}

struct Need
{
    const BaseItemScript* item = nullptr;
    int count = 0;
    int taker = 0; // the kind of who gets it in the end; none when it only has to be there
    std::string purpose;
    const BaseItemScript* dish = nullptr; // that it goes into
};

/// All that is needed now. It walks the whole level: not for every frame.
class Needs
{
public:
    Needs();

    const std::vector<Need>& All() const { return _all; }
    /// In the pantry or on a stove.
    int AtHand(const BaseItemScript& item) { return item.StoredQuantity() + _onStoves[&item]; }

private:
    using Kinds = std::set<const BaseItemScript*>;

    void AddQuest(const Quests::Quest& quest);
    void AddTask(TutorialCondition& task, bool isOpen, bool hasBegun, Kinds& askedFor);
    void AddRepair(const Repairable& broken);
    bool Keep(const Need& need);
    void KeepOrMake(const Need& need);
    void AddIngredients(const Need& dish, int count);

    std::vector<Need> _all;
    std::map<const BaseItemScript*, int> _onStoves, _spokenFor; // how many of each kind
};

Needs::Needs()
{
    const LevelItems::Items items = LevelItems::All();
    for (const BaseItemScript* item : items)
        if (const auto* stove = item->Find<ApplianceScript>(); stove && stove->CookingRecipeInfo())
            for (const auto& [dish, count] : RecipeInfoExt::YieldQuantities(*stove->CookingRecipeInfo()))
                _onStoves[dish] += count;

    if (const Managers::QuestManager* quests = AppInterface::QuestManager)
        for (const Quests::Quest* quest : quests->CurrentQuests())
            AddQuest(*quest);
    for (const BaseItemScript* item : items)
        if (const auto* broken = item->Find<Repairable>(); broken && !item->IsItemShaded())
            AddRepair(*broken);
}

/// When nothing is left to do in it, the quests behind it are open: they come as soon as its reward is taken.
void Needs::AddQuest(const Quests::Quest& quest)
{
    const int next = quest.GetNextCondition();
    const bool isDone = next < 0;
    Kinds askedFor;
    for (int step = 0; step < (isDone ? quest.StepCount() : next); ++step)
        if (const TutorialCondition* task = quest.CountedCondition(step))
            askedFor.insert(task->Wants().item);
    for (int step = next; !isDone && step < quest.StepCount(); ++step)
        if (TutorialCondition* task = quest.CountedCondition(step))
            AddTask(*task, step == next || task->countsAhead, step == quest.CurrentStep() || task->countsAhead,
                    askedFor);

    for (const Quests::Quest* behind : quest.questsOnComplete)
    {
        if (!behind || AppInterface::QuestManager->HasEverReceivedQuest(*behind))
            continue;
        bool isFirst = true;
        for (const SceneObject* step : behind->Object().Children())
            if (auto* task = dynamic_cast<TutorialCondition*>(step->Find<IQuestStep>()))
                AddTask(*task, isDone && (std::exchange(isFirst, false) || task->countsAhead), false, askedFor);
    }
}

/// Before its turn it only keeps what the player has been asked for already.
void Needs::AddTask(TutorialCondition& task, bool isOpen, bool hasBegun, Kinds& askedFor)
{
    const auto [item, each, taker] = task.Wants();
    if (!item || !(isOpen || (taker && askedFor.contains(item))))
        return;
    askedFor.insert(item);

    const int count = each * (task.MaxProgress() - (hasBegun ? task.Progress() : 0));
    const Need need{item, count, taker ? taker->uniqueId : 0, task.Description()};
    if (taker || !hasBegun)
        return KeepOrMake(need);
    const int toMake = std::max(0, count - _onStoves[item]); // what the pantry holds has counted
    AddIngredients(need, toMake);
    _spokenFor[item] -= toMake;
}

/// Its meal is kept, but not what that is made of: no task has asked for it yet.
void Needs::AddRepair(const Repairable& broken)
{
    const BaseItemScript* part = broken.ActualRequiredItem();
    if (!part || broken.IsRepairing() || broken.IsBlockedByForeman())
        return;
    const BaseItemScript& item = *broken.BaseItem();
    Keep({part, broken.ActualRequiredItemCount(), item.uniqueId,
          Localized("Repair {0} with {1}", Localized(item.displayName), Localized(part->displayName))});
}

/// False when it counts already, or doesn't count.
bool Needs::Keep(const Need& need)
{
    const auto isSame = [&](const Need& other)
    { return other.item == need.item && other.taker == need.taker && other.dish == need.dish; };
    if (need.count <= 0 || !IsMade(*need.item) || std::ranges::any_of(_all, isSame))
        return false;
    _all.push_back(need);
    return true;
}

void Needs::KeepOrMake(const Need& need)
{
    if (!Keep(need))
        return;
    int& spokenFor = _spokenFor[need.item];
    const int free = std::max(0, AtHand(*need.item) - spokenFor);
    spokenFor += need.count;
    AddIngredients(need, need.count - free);
}

void Needs::AddIngredients(const Need& dish, int count)
{
    if (const auto recipe = AppInterface::OrderStatusManager->RecipeToMake(*dish.item); recipe && count > 0)
        for (const auto& [ingredient, each] : RecipeInfoExt::IngredientQuantities(*recipe))
            KeepOrMake({ingredient, each * count, dish.taker, dish.purpose, dish.item});
}

std::string NameOf(const BaseItemScript& kind)
{
    return fmt::format("{}\u00A0{}", kind.SpriteTag(), Localized(kind.displayName)); // on one line
}

std::string Question(const Need& need)
{
    return need.dish
               ? Localized("You still need {0} for {1}:\n{2}", NameOf(*need.item), NameOf(*need.dish), need.purpose)
               : Localized("You still need {0}:\n{1}", NameOf(*need.item), need.purpose);
}
}

void StillNeeded::GiveAway(const BaseItemScript& item, int count, const BaseItemScript* taker,
                           const std::function<void()>& give, const std::string& warning)
{
    if (const TutorialManager* lessons = AppInterface::TutorialManager; lessons && !lessons->IsCompleted())
        return give(); // Gorm asks for a served guest, whatever has come out of the fog by then
    Needs needs;
    const Need* first = nullptr;
    int needed = 0;
    for (const Need& need : needs.All())
        if (need.item == &item && !(taker && need.taker == taker->uniqueId))
        {
            first = first ? first : &need;
            needed += need.count;
        }
    const bool isEnough = !first || needs.AtHand(item) - count >= needed;
    if (isEnough && warning.empty())
        return give();
    AppInterface::UIManager->ShowQuestionWindow("Give it away?", isEnough ? warning : Question(*first), give, {});
}
