/*
 * Composes a line of text and item icons that tells how an item is got or what it gives, and makes
 * it something to tap. The Populate methods write the text and, where there is a target, set
 * `next`. PopulateMerge also fills _stages, so that Follow can raise Followed with the very icon
 * that was tapped; any other tap leads to `next`, if it is set.
 */
#include "items/info/ObtainUseViewText.h"

#include "engine/core/Input.h"
#include "engine/core/Types.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/info/CraftingItemView.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/DummyItem.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(ObtainUseViewText)

std::string ObtainUseViewText::ItemsSeparatedBy(const std::vector<BaseItemScript*>& items, const std::string& separator)
{
    // Null entries leave no stray separator: A, null, B joined by "+" gives A+B.
    std::string joined;
    for (const BaseItemScript* item : items)
        if (item)
            joined += (joined.empty() ? "" : separator) + item->SpriteTag();
    return joined;
}

void ObtainUseViewText::Follow()
{
    // The icon under the pointer matters only for a chain of merges. Without stages the search
    // finds nothing and `next` decides.
    const std::string tapped = _stages.empty() ? "" : text->SpriteAt(Input::Pointer());
    if (const auto stage = std::ranges::find(_stages, tapped, &BaseItemScript::SpriteAtlasName); stage != _stages.end())
        Followed.Raise(**stage);
    else if (next)
        Followed.Raise(*next);
}

void ObtainUseViewText::ShowCell(BaseItemScript* item) const
{
    Show(itemView, true);
    if (itemView && item)
        itemView->Populate(item, 1, true, false);
}

void ObtainUseViewText::PopulateMerge(BaseItemScript& baseMergeItem, const BaseItemScript* lastMergeItem)
{
    std::vector<BaseItemScript*> chain{&baseMergeItem};
    while (chain.back() != lastMergeItem && chain.back()->nextMergeItem)
        chain.push_back(chain.back()->nextMergeItem);
    // Say the chain is A, B, C, D. With D as the last item the line leads to C, the stage before
    // it; without a last item it leads to B, the first result. A lone item has no neighbour, and
    // size() - 2 would wrap around.
    if (chain.size() > 1)
        next = lastMergeItem ? chain[chain.size() - 2] : chain[1];
    Show(itemView, false);
    text->SetText(StringExtensions::GetLocalizedString("Merge {0}", ItemsSeparatedBy(chain, arrowTag)));
    _stages = std::move(chain);
    // The text above was made from the full chain, so the removed item is still drawn in it. A tap
    // on its icon matches no stage and falls back to `next`.
    _stages.erase(lastMergeItem ? _stages.end() - 1 : _stages.begin());
}

void ObtainUseViewText::PopulateHarvest(BaseItemScript& harvestable, BaseItemScript* focusItem)
{
    ShowCell(focusItem ? focusItem : &harvestable);
    // Leads to the producer if a focus item is given, otherwise to the product. Only the second
    // case needs `harvestable` to have a Harvestable.
    next = focusItem ? &harvestable : harvestable.Find<Harvestable>()->tapItemProduction.Get();
    if (focusItem)
        return text->SetText(StringExtensions::GetLocalizedString("Harvest from {0}", harvestable.SpriteTag()));
    const std::string product = ItemsSeparatedBy({harvestable.Find<Harvestable>()->tapItemProduction}, "");
    text->SetText(StringExtensions::GetLocalizedString("Harvest to get {0}", product));
}

void ObtainUseViewText::PopulateConsume(BaseItemScript& consumable, BaseItemScript* focusItem)
{
    ShowCell(focusItem ? focusItem : &consumable);
    // This stays the target if no drop is left to name below.
    next = &consumable;
    if (focusItem)
        return text->SetText(StringExtensions::GetLocalizedString("Find in {0}", consumable.SpriteTag()));
    const Consumable& contents = *consumable.Find<Consumable>();
    std::vector<BaseItemScript*> drops;
    // Dummies are left out and repeated drops are named once, in the order in which they first
    // appear: A, A, B gives A+B.
    for (BaseItemScript* drop : contents.itemsOnConsume)
        if (!dynamic_cast<DummyItem*>(drop) && std::ranges::find(drops, drop) == drops.end())
            drops.push_back(drop);
    if (!drops.empty())
        next = drops.front();
    text->SetText(StringExtensions::GetLocalizedString(
        contents.energyToConsume <= 0 ? "Open to get {0}" : "Clear to get {0}",
        drops.empty() ? StringExtensions::GetLocalizedString("a surprise") : ItemsSeparatedBy(drops, "+")));
}

void ObtainUseViewText::PopulateCrafting(const PryxParameters::RecipeInfo& recipe)
{
    const ApplianceScript* appliance = AppInterface::OrderStatusManager->MainApplianceFor(recipe);
    ShowCell(appliance ? appliance->BaseItem() : nullptr);

    std::vector<BaseItemScript*> dish, ingredients;
    // Only the first yield is named and followed; without yields `next` keeps its value.
    if (const auto yields = RecipeInfoExt::BaseItemYields(recipe); !yields.empty())
        dish.push_back(next = yields.front().Item);
    for (const ItemQuantity& ingredient : RecipeInfoExt::BaseItemIngredients(recipe))
        ingredients.push_back(ingredient.Item);
    text->SetText(StringExtensions::GetLocalizedString("Make {0} with {1}", ItemsSeparatedBy(dish, ""),
                                                       ItemsSeparatedBy(ingredients, "+")));
}

void ObtainUseViewText::PopulateText(const std::string& rawText)
{
    // Neither `next` nor the stages are touched, so on a fresh line a tap raises nothing.
    Show(itemView, false);
    text->SetText(StringExtensions::GetLocalizedString(rawText));
}
