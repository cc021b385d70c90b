/*
 * Turns a wish for an item into one next move of the mouse. Stock collects what lies on the board,
 * lets Grow produce more, or hands a dish to Cook, which calls Stock again for the ingredients.
 * Grow tries Harvest, then Merge down the chain of lesser items, then Clear. A successful move
 * ends the call with Moved, and the caller has to call again to get further. The sets of asked and
 * reserved kinds are shared by these methods: wishes made before Reserve keep their items from
 * wishes made after it.
 */
#include "Supplies.h"

#include "Mouse.h"
#include "Sight.h"
#include "frame/AppInterface.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/model/ItemFactory.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/economy/EnergyManager.h"
#include "world/GroundManager.h"

namespace
{
constexpr int mostDragsForAMerge = 20; // enough to bring two from across the town

std::vector<ApplianceScript*> PotsWith(const BaseItemScript& dish)
{
    auto stoves = Sight::All<ApplianceScript>();
    const auto cooksIt = [&](const ApplianceScript* stove)
    {
        const auto& recipe = stove->CookingRecipeInfo();
        // The recipe is tested before it is read, as a stove may have none. A pot counts for its
        // main yield alone.
        return stove->IsCooking() && recipe && LevelItems::Fits(&dish, RecipeInfoExt::MainYieldQuantity(*recipe).Item);
    };
    std::erase_if(stoves, std::not_fn(cooksIt));
    return stoves;
}

float Distance(const BaseItemScript* one, const BaseItemScript* other)
{
    return glm::distance(one->GetPosition(), other->GetPosition());
}

/// The three that lie closest together, the middle one first.
std::vector<BaseItemScript*> ClosestThree(const std::vector<BaseItemScript*>& items)
{
    // The nearer neighbour weighs double: distances of 1 and 3 give 5, while 2 and 2 give 6, so
    // the first group wins. A pair that already touches saves a drag.
    const auto spread = [](const auto& three)
    { return 2 * Distance(three[0], three[1]) + Distance(three[0], three[2]); };
    std::vector<BaseItemScript*> best;
    for (const BaseItemScript* middle : items)
    {
        auto near = items;
        std::ranges::stable_sort(near, {}, [&](const BaseItemScript* other) { return Distance(middle, other); });
        // The list must hold at least this many items, or resize would fill it up with null
        // pointers. Merge checks that first.
        near.resize(GroundManager::MinMergeCount);
        if (best.empty() || spread(near) < spread(best))
            best = near;
    }
    return best;
}
}

TimeSpan Supplies::TimeOnTheFire(const BaseItemScript& dish)
{
    // With several pots the first one found counts, which needn't be the one that is done soonest.
    const auto pots = PotsWith(dish);
    return pots.empty() ? TimeSpan() : pots.front()->TimeRemaining();
}

bool Supplies::IsReserved(const BaseItemScript& kind) const
{
    return _reserved.contains(kind.uniqueId);
}

bool Supplies::MayUse(const BaseItemScript& kind)
{
    // Noted even when the answer is no, so that a later Reserve covers this kind too.
    _asked.insert(kind.uniqueId);
    return !IsReserved(kind);
}

Outcome Supplies::Stock(const BaseItemScript& kind, int count)
{
    if (!MayUse(kind))
        return Outcome::Waiting;
    if (kind.StoredQuantity() >= count)
        return Outcome::Done;
    // Pots on the fire count as one portion each: with 3 wanted, 1 stored and 2 cooking, 1 + 2
    // reaches 3 and no further pot is started.
    if (!kind.ObtainingUsage()->GetCraftableFromRecipeInfos().empty())
        return kind.StoredQuantity() + std::ssize(PotsWith(kind)) >= count ? Outcome::Waiting : Cook(kind);

    const BaseItemScript* lying = LevelItems::Nearest(Sight::Items(kind), LevelItems::CameraPosition());
    if (lying && _mouse.Tap(*lying))
        return Outcome::Moved;
    const Outcome growth = Grow(kind);
    // The prefab is the key, so different instances of one kind share an entry. A later wish
    // replaces the count of an earlier one.
    if (growth == Outcome::NoSource)
        _lacking[ItemFactory::GetPrefabBaseItem(kind.uniqueId)] = count;
    return growth;
}

Outcome Supplies::Grow(const BaseItemScript& kind)
{
    if (!MayUse(kind))
        return Outcome::Waiting;
    Outcome best = Harvest(kind);
    // Outcome lists the best first, so min keeps the most hopeful answer. A reserved lesser kind
    // is not merged, and Grow gives Waiting for it, which beats NoSource: a source exists, but it
    // isn't free now.
    for (const BaseItemScript* lesser : kind.ObtainingUsage()->MergeableFrom)
        if (best != Outcome::Moved)
            best = MayUse(*lesser) && Merge(*lesser) ? Outcome::Moved : std::min(best, Grow(*lesser));
    if (best == Outcome::Moved)
        return best;

    // Obstacles come last, and the first one that drops this kind decides the outcome.
    for (const Consumable* obstacle : Sight::All<Consumable>())
        if (std::ranges::any_of(obstacle->itemsOnConsume, [&](auto& drop) { return LevelItems::Fits(&kind, drop); }))
            return Clear(*obstacle) ? Outcome::Moved : Outcome::Waiting;
    return best;
}

Outcome Supplies::Harvest(const BaseItemScript& kind)
{
    Outcome best = Outcome::NoSource;
    for (const Harvestable* producer : Sight::All<Harvestable>())
        if (LevelItems::Fits(&kind, producer->tapItemProduction))
        {
            if (producer->ChargesReadyToCollect() > 0)
                return _mouse.Tap(*producer->BaseItem()) ? Outcome::Moved : Outcome::Waiting;
            // A producer without charges still is a source, so the answer rises from NoSource to
            // Waiting while the search goes on for a ready one.
            best = Outcome::Waiting;
        }
    return best;
}

Outcome Supplies::Cook(const BaseItemScript& dish)
{
    auto stoves = Sight::All<ApplianceScript>();
    std::erase_if(stoves, [&](const ApplianceScript* stove) { return !stove->GetRecipeInfo(dish); });
    if (stoves.empty())
        return Outcome::NoSource;
    const auto recipe = *stoves.front()->GetRecipeInfo(dish);
    const auto idle = std::ranges::find(stoves, false, &ApplianceScript::IsCooking);
    // Null while the stoves are all busy. The ingredients are gathered nevertheless, and the stove
    // is needed only afterwards.
    const Ref<BaseItemScript> stove = idle == stoves.end() ? nullptr : (*idle)->BaseItem();

    Outcome worst = Outcome::Done;
    // A wish that waits doesn't end the loop, so the other ingredients are also asked for and
    // their lack is noted. Outcomes of Done, Waiting and NoSource give NoSource, the largest.
    for (const ItemQuantity& ingredient : RecipeInfoExt::IngredientQuantities(recipe))
        if (const Outcome outcome = Stock(*ingredient.Item, ingredient.Count); outcome == Outcome::Moved)
            return outcome;
        else
            worst = std::max(worst, outcome);
    if (worst != Outcome::Done)
        return worst;
    // The tap stands last in the condition, so a locked recipe doesn't open the stove's window.
    if (!stove || !AppInterface::RecipeUnlockManager->IsUnlocked(recipe) || !_mouse.Tap(*stove))
        return Outcome::Waiting;

    // Some windows have a card for each dish, others show the one that was chosen.
    const auto cook = [&]
    {
        return _mouse.Press(recipe.Identifier() + "Card/Cook") ||
               (_mouse.Press(recipe.LocalizedName()) && _mouse.Press("Chosen/Go/Known/Cook"));
    };
    // The dish may be on another tab, so the cooking is tried once more after switching. The
    // answer is Moved either way, as the stove has been tapped.
    if (!cook() && _mouse.Press(RecipeInfoExt::IsSignatureDish(recipe) ? "Tabs/Signatures" : "Tabs/Recipes"))
        cook();
    return Outcome::Moved;
}

bool Supplies::Merge(const BaseItemScript& kind, float farthest)
{
    auto items = Sight::Items(kind);
    std::erase_if(items, [this](const BaseItemScript* item) { return _outOfHand.contains(item->instanceID); });
    if (items.size() < GroundManager::MinMergeCount || !kind.nextMergeItem)
        return false;
    const auto three = ClosestThree(items);
    const glm::ivec2 middle = three[0]->GetGridPoint();
    if (Distance(three[0], three[2]) > farthest)
        return false;
    // Counts drags, not merges. The first 20 towards one item pass; the 21st is still made, but
    // then that item is left out of later calls, so that a merge which never comes about can't
    // hold up the rest.
    if (++_dragsTowards[three[0]->instanceID] > mostDragsForAMerge)
        _outOfHand.insert(three[0]->instanceID);
    // Diagonal neighbours are about 1.41 apart and pass, two cells in a row are 2 apart and don't.
    // If the pair touches, the third item is dropped on the middle one; otherwise the second is
    // first brought beside it, and a later call does the rest.
    if (Distance(three[0], three[1]) < 1.5f) // also across a corner
        return Carry(*three[2], middle);

    for (const glm::ivec2 beside : GroundManager::SpiralGridPoints(middle.x, middle.y, 1))
        if (beside != middle && three[1]->IsPositionValid(beside)) // what lies there is pushed aside
            return Carry(*three[1], beside);
    return false;
}

bool Supplies::Carry(const BaseItemScript& item, glm::ivec2 cell)
{
    // Read before the drag, so that the item needn't be touched after it. Forget doesn't empty
    // _outOfHand: an item put there stays out for the life of this object.
    const std::int64_t id = item.instanceID;
    if (_mouse.Carry(item, cell))
        return true;
    _outOfHand.insert(id);
    return false;
}

bool Supplies::Clear(const Consumable& obstacle)
{
    const Ref<BaseItemScript> item = obstacle.BaseItem();
    // Must be read before the first tap, which can select the item. If it is selected afterwards,
    // a second tap confirms the price.
    const bool showsPriceFirst = obstacle.energyToConsume > 0 && !item->IsSelected();
    if (obstacle.energyToConsume > 0 && IsSavingUp(Purchasing::CostType::Energy))
        return false;
    if (!obstacle.CanConsume() || !_mouse.Tap(*item))
        return false;
    if (showsPriceFirst && item && item->IsSelected())
        _mouse.Tap(*item);
    return true;
}
