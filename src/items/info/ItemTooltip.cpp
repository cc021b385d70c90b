/*
 * Fills a tooltip with the ways to get an item: merging, harvesting, opening or clearing, and
 * crafting. PopulateObtaining adds an entry for each way and keeps the item's id, from which
 * ShowWay later finds the template to lead to.
 */
#include "items/info/ItemTooltip.h"

#include "engine/core/Types.h"
#include "items/info/CraftingItemView.h"
#include "items/info/ItemHints.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/info/WayToItem.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(ItemTooltip)

int ItemTooltip::PopulateObtaining(const BaseItemScript& item)
{
    // Entries of an earlier call are not removed, so a tooltip is to be filled once.
    _itemId = item.uniqueId;
    int entries = 0;
    const auto add = [&](const auto& entryTemplate)
    {
        // The separator comes before each entry but the first, so three entries get two.
        if (entries++ > 0)
            Instantiate(*orTemplate, itemViewParent);
        return &Instantiate(entryTemplate, itemViewParent);
    };
    const auto addCell = [&](BaseItemScript* source, const char* what)
    {
        CraftingItemView* cell = add(*itemViewTemplate);
        cell->Populate(source, 1, true, false);
        cell->SetNameText(what);
    };

    const ObtainingAndUsageInfo& info = *item.ObtainingUsage();
    for (BaseItemScript* source : info.MergeableFrom)
        addCell(source, "Merge 3");
    for (BaseItemScript* source : info.HarvestableFrom)
        addCell(source, "Harvest");
    // The Consumable can be relied on, as FindDirectRelations enters a source here because it has
    // one.
    for (BaseItemScript* source : info.CollectableFrom)
        addCell(source, source->Find<Consumable>()->energyToConsume > 0 ? "Clear" : "Open");
    const auto recipes = RecipeInfoExt::DeduplicateRecipeInfosForTooltip(info.GetCraftableFromRecipeInfos());
    for (const auto& recipe : recipes)
        add(*recipeViewTemplate)->PopulateCrafting(recipe, nullptr, true, false);
    Show(findButton, recipes.empty());
    return entries;
}

void ItemTooltip::ShowWay()
{
    // Needs PopulateObtaining first: until then the id is -1.
    BaseItemScript& item = *ItemFactory::GetPrefabBaseItem(_itemId);
    if (!WayToItem::Show(item))
        ItemHints::ShowInCollection(item, true);
}
