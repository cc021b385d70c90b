// What the player makes of a quest's steps.
#include "Player.h"
#include "Sight.h"
#include "engine/scene/ObjectUniqueName.h"
#include "frame/AppInterface.h"
#include "frame/levels/SceneManifest.h"
#include "items/design/DesignModeSlotUI.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Repairable.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "kitchen/customers/NPCTrader.h"
#include "progression/competition/CreativeCookingManager.h"
#include "progression/stats/StatUpgradeChain.h"
#include "quests/Quest.h"
#include "quests/conditions/TutorialCondition.h"
#include "store/ads/FlyerScript.h"
#include "ui/menus/DefaultMenu.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"
#include "world/land/TapToClear.h"

using Purchasing::CostType;
using Purchasing::StoreCost;

namespace
{
// Longer than this isn't worth sitting up for; Repair then brings bedtime nearer.
const TimeSpan worthANight = TimeSpan::FromMinutes(20);

/// What the step's text is made of.
template<class T>
T Told(TutorialCondition& task, const char* field)
{
    // Reads a condition's field by its name. The name has to exist and T has to fit its type,
    // which shows only when the game runs, so renaming such a field means changing the callers
    // here.
    const TypeInfo& type = TypeInfo::Of(task);
    return type.Get(*type.FindMember(field, Member::Kind::Field), &task).As<T>();
}

StoreCost PriceOf(BaseItemScript* kind, int count)
{
    return {CostType::Items, count, {}, kind};
}
}

bool Player::WorkOn(Quests::Quest& quest)
{
    // No condition that counts means nothing to do for this quest, and the turn passes to the next
    // one.
    TutorialCondition* current = quest.CountedCondition(quest.CurrentStep());
    if (!current)
        return false;
    TutorialCondition& task = *current;
    const std::string& kind = TypeInfo::Of(task).shortName;
    // The insertion succeeds once for each quest and task, so the way is asked for on the first
    // look alone. Restarts don't clear the set.
    if (_readTasks.insert(quest.Name() + task.Name()).second && task.ShouldShowFindButton())
        return AskTheWay(quest);
    if (kind == "CatchFlyerCondition")
        return CatchKite();
    // An errand for a task elsewhere goes before other steps. Once it can be paid for, it is
    // dropped, and the check of the level below sends the player back to the task.
    if (_fetching && !_fetching->CanAfford())
        return Obtain(*_fetching);
    _fetching.reset();
    // A producer that already stands on this level makes the trip to the task's level needless.
    const BaseItemScript* producer = kind == "HarvestItemsCondition" ? LevelItems::First(task.ItemToFocus()) : nullptr;
    // Two that wait on different levels would send them to and fro.
    if (!producer && quest.category == Quests::QuestCategory::Story && !Sight::IsOn(task.levelToGoTo))
        return IsTimeFor("drive for " + quest.Name() + task.Name(), 3) && Travel(task.levelToGoTo);
    // Away from home, a task that names no level is left until the player is back.
    if (!Sight::IsHome() && !task.levelToGoTo)
        return false;

    if (kind == "ClearAreaBlockerCondition")
        return ClearFog(task);
    // Known by what the task points at, not by the kind of its condition.
    if (task.customItemToFocus && task.customItemToFocus->Find<Repairable>())
        return Repair(task);
    if (kind == "TradeWithNPCCondition")
        return Trade(task);
    if (kind == "CookItemCondition")
    {
        // Stock is given a total, not an addition: with 2 in store and 1 of 3 cooked, the goal is
        // 2 + 3 - 1 = 4.
        const auto& dish = *Told<BaseItemScript*>(task, "requiredItem");
        return _supplies.Stock(dish, dish.StoredQuantity() + task.MaxProgress() - task.Progress()) == Outcome::Moved;
    }
    if (kind == "CollectStorableItemCondition")
    {
        const BaseItemScript& wanted = *Told<ItemComponent*>(task, "storableObject")->BaseItem();
        return _supplies.Stock(wanted, wanted.StoredQuantity() + 1) == Outcome::Moved;
    }
    if (kind == "HaveItemCondition")
        return Obtain(PriceOf(Told<BaseItemScript*>(task, "itemPrefab"), Told<int>(task, "requiredAmount")));
    // With no producer on this level the way leads home; already there, Travel is false and the
    // turn passes on.
    if (kind == "HarvestItemsCondition")
        return producer ? producer->Find<Harvestable>()->IsCompleted() && mouse.Tap(*producer) : Travel(nullptr);
    if (kind == "MergeChainCondition")
        return _supplies.Grow(*Told<BaseItemScript*>(task, "lastItemInChain")) == Outcome::Moved;
    if (kind == "TooFewToMergeCondition")
        return _supplies.Merge(*Told<BaseItemScript*>(task, "itemPrefab"));
    if (kind == "ClearConsumablesCondition")
        return task.ItemToFocus() && ClearAway(*task.ItemToFocus()->Find<Consumable>());
    if (kind == "OpenWindowCondition" || kind == "PurchasePackCondition")
        return OpenWindow(quest, task);
    if (kind == "ClaimCompendiumItemCondition")
        return ClaimDiscoveries();
    if (kind == "PetGrownCondition")
        return FeedPet();
    if (kind == "UpgradeStatCondition")
        return Improve(task);
    if (kind == "StatValueCondition")
        return Decorate(task);
    if (kind == "StartCreativeCookingDishCondition")
        return Compete();
    return false; // levels, titles and prizes come with the chores
}

bool Player::AskTheWay(const Quests::Quest& quest)
{
    const std::string name = quest.displayName;
    if (!mouse.Press("Left/Quests"))
        return false;
    if (Sight::Buttons("Left/Quests").empty() || Sight::Buttons(name).size() > 1)
        mouse.Press(name);
    mouse.Press("Open/Find");
    // The list was opened, so this is a move even when there was no button to find the place.
    return true;
}

bool Player::Travel(const SceneManifestEntry* level)
{
    // Being there already is no move. Move and Obtain rely on this to go on instead of driving in
    // circles.
    if (Sight::IsOn(level))
        return false;
    const std::string place = level ? level->displayName : "Fenwoble";
    if (mouse.Press("Right/Travel") && mouse.Press(place))
        mouse.Press("TakeAll");
    // The rest comes even if a press failed, so that a failed trip costs time as well.
    mouse.Rest(2); // the truck crosses the map
    return true;
}

bool Player::ClearAway(const Consumable& obstacle)
{
    // Wrapped as a price, so that missing energy takes the same road through Obtain as any other
    // cost.
    const StoreCost price{CostType::Energy, obstacle.energyToConsume, {}, {}};
    return price.CanAfford() ? _supplies.Clear(obstacle) : Obtain(price);
}

bool Player::ClearFog(TutorialCondition& task)
{
    const SceneObject* named = ObjectUniqueName::GetObject(Told<std::string>(task, "requiredUniqueName"));
    const TapToClear* cloud = named ? named->FindAbove<TapToClear>() : nullptr;
    // Fog that is gone, or not yet open to clearing, makes no move, and other quests get the turn.
    if (!cloud || cloud->IsCleared() || !cloud->PreReqsMet())
        return false;
    if (!cloud->costToClear.CanAfford())
        return Obtain(cloud->costToClear);
    return Pay(*cloud);
}

bool Player::Pay(const TapToClear& cloud)
{
    // Aims at the price tag where there is one, and otherwise at the cloud itself.
    if (!mouse.Tap(cloud, (cloud.energyUIAttach ? *cloud.energyUIAttach : cloud.Object()).Position()))
        return false;
    mouse.Press("Buttons/Pay");
    return true;
}

bool Player::CatchKite()
{
    constexpr glm::vec3 height(0, 2, 0);
    // Flyers that carry no item are passed over. The tap goes two units above the flyer's own
    // position.
    for (const FlyerScript* flyer : Scene::FindAll<FlyerScript>())
        if (flyer->spawnedItem)
            return mouse.Tap(*flyer, flyer->Object().Position() + height);
    return false;
}

bool Player::Repair(TutorialCondition& task)
{
    const BaseItemScript* item = LevelItems::First(task.customItemToFocus);
    if (!item)
        return false;
    const Repairable& broken = *item->Find<Repairable>();
    // Null means that the repair is paid with repairCost instead of a meal.
    BaseItemScript* meal = broken.ActualRequiredItem();
    // Looks at the time left on a running repair, or at the cooking time of the meal it still
    // needs. With 35 minutes to go, the evening ends within eight. This runs on each look, which
    // does no harm because CallItADaySoon never moves bedtime later.
    if (broken.IsRepairing() ? broken.TimeRemaining() > worthANight
                             : meal && Supplies::TimeOnTheFire(*meal) > worthANight)
        CallItADaySoon();
    // A running repair has been paid for, so there is nothing to do until it can be tapped.
    if (broken.IsRepairing())
        return broken.IsCompleted() && mouse.Tap(*item);
    const StoreCost price = meal ? PriceOf(meal, broken.ActualRequiredItemCount()) : broken.repairCost;
    return price.CanAfford() ? mouse.Tap(*item) : Obtain(price);
}

bool Player::Trade(TutorialCondition& task)
{
    const auto* guest = Told<NPCTrader*>(task, "requiredNPC");
    if (!guest)
        return false;
    // The price covers the trades still to come, but one trade's worth is enough to begin: a guest
    // who wants 2 at a time, with 3 trades left, asks for 6 and is tapped as soon as 2 are in
    // store.
    const StoreCost price =
        PriceOf(guest->desiredItem, guest->desiredItemCount * (task.MaxProgress() - task.Progress()));
    const BaseItemScript* item = LevelItems::First(guest->BaseItem());
    if (guest->desiredItem->StoredQuantity() < guest->desiredItemCount)
        return Obtain(price);
    return item && mouse.Tap(*item) && (mouse.Rest(3), true);
}

bool Player::OpenWindow(const Quests::Quest& quest, TutorialCondition& task)
{
    // The thing on the board that the task points at comes first; the quest's own button is the
    // way when there is none, at most once a minute.
    if (const BaseItemScript* item = LevelItems::First(task.ItemToFocus()))
        return mouse.Tap(*item);
    return task.ShouldShowFindButton() && IsTimeFor("find " + quest.Name(), 1) && AskTheWay(quest);
}

bool Player::Improve(TutorialCondition& task)
{
    const auto cost = Told<Stats::StatUpgradeChain*>(task, "chain")->CurrentCost();
    // The first price that is too high is worked on alone, and the next one is looked at on a
    // later turn.
    for (const StoreCost& price : cost->costs)
        if (!price.CanAfford())
            return Obtain(price);
    const BaseItemScript* stove = LevelItems::First(task.ItemToFocus());
    // Without such a stove on the board, one has to be grown first.
    return stove ? mouse.Tap(*stove) && (mouse.Press("Make it better"), true)
                 : _supplies.Grow(*task.ItemToFocus()) == Outcome::Moved;
}

/// With what looks like the task's picture.
bool Player::Decorate(TutorialCondition& task)
{
    if (!mouse.Press("Right/Design"))
        return false;
    // Looks for a free cell on ground for furniture. A tap that fails lets the search go on to the
    // next marker.
    for (const auto* marker : GameLevel::Current->Object().FindAllBelow<DesignModeSlotUI>(false))
        if (const glm::vec3 place = marker->Object().Position();
            LevelItems::Ground()->GetGroundType(GridUtil::ToGridPoint(place)) == GroundType::DecoFurniture &&
            !LevelItems::Ground()->GetItemInPosition(GridUtil::ToGridPoint(place)) &&
            mouse.Tap(*marker->FindBelow<BaseItemTappableUI>(), place))
            break;
    // Several stored kinds may share the picture, so the task's own check after the press decides
    // whether it was the right one.
    for (const int id : AppInterface::StoredItemManager->GetAllStoredItemIds())
        if (const BaseItemScript& kind = *ItemFactory::GetPrefabBaseItem(id);
            kind.Icon() == task.Icon() && mouse.Press(kind.Name() + "Cell") && task.CheckConditions())
            Did("decorate");
    return true;
}

/// With the plainest things that each competition's first dish takes.
bool Player::Compete()
{
    const std::pair<const char*, const char*> picks[] = {
        {"Vegetable", "Tomato"}, {"Base", "Egg"}, {"Crust", "Flour"}, {"Dairy", "Milk"}};
    // The ingredients are gathered one by one before the tent is touched. If one is merely on its
    // way, the answer is false, and chores fill the time.
    for (const auto& [category, ingredient] : picks)
        if (const Outcome outcome = _supplies.Stock(Sight::Kind(ingredient), 1); outcome != Outcome::Done)
            return outcome == Outcome::Moved;
    const BaseItemScript* tent = LevelItems::First(&Sight::Kind("CompetitionTent"));
    // With a window already open, the tent isn't tapped again.
    if (!tent || (!Sight::TopWindow() && !mouse.Tap(*tent)))
        return false;

    // A message may stand before the invitation and another after it, hence the same button twice.
    // A press that finds nothing is passed over.
    for (const char* button : {"Got it!", "Take part", "Got it!"})
        mouse.Press(button);
    // The ingredient is pressed only if its category was there, since dishes needn't take all
    // four.
    for (const auto& [category, ingredient] : picks)
        if (mouse.Press(category))
            mouse.Press(ingredient);
    if (!mouse.Press("Cook it!"))
        return true;
    mouse.Rest(60, 0.5f);
    // The dish takes its minute first. Points above zero show that serving it has counted.
    if (mouse.Press("Serve it!") && AppInterface::CreativeCookingManager->CurrentCompetitionPoints() > 0)
        Did("compete");
    return true;
}
