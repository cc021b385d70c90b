#include "items/info/ItemTooltip.h"

#include "engine/core/Types.h"
#include "items/info/CraftingItemView.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/kinds/Consumable.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/cards/CraftingRecipeView.h"
#include "kitchen/recipes/RecipeInfoExt.h"

REGISTER_TYPE(ItemTooltip)

int ItemTooltip::PopulateObtaining(const BaseItemScript& item)
{
    int entries = 0;
    const auto add = [&](const auto& entryTemplate)
    {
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
    for (BaseItemScript* source : info.CollectableFrom)
        addCell(source, source->Find<Consumable>()->energyToConsume > 0 ? "Clear" : "Open");
    for (const auto& recipe : RecipeInfoExt::DeduplicateRecipeInfosForTooltip(info.GetCraftableFromRecipeInfos()))
        add(*recipeViewTemplate)->PopulateCrafting(recipe, nullptr, true, false);
    return entries;
}
