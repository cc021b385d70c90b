/*
 * Rebuilds the list of ways to get the bound item on each update, reading them from the item's
 * ObtainingAndUsageInfo. Every way becomes a fresh line from the template, in a fixed order:
 * merges, harvests, recipes, consumables, extra texts.
 */
#include "items/info/ObtainingViewCodeless.h"

#include "engine/core/Types.h"
#include "items/info/ObtainUseViewText.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemScript.h"
#include "params/records/RecipeInfo.h"

REGISTER_TYPE(ObtainingViewCodeless)

void ObtainingViewCodeless::UpdateUI()
{
    // The old lines go first, so an unbound item or one without an info leaves the list empty.
    DestroyChildren(Object());
    BaseItemScript* focus = itemProperty.GetValue<Ref<BaseItemScript>>();
    if (const ObtainingAndUsageInfo* info = focus ? focus->ObtainingUsage() : nullptr)
    {
        const auto line = [this] { return &Instantiate(*itemViewObtainUseTemplate, &Object()); };
        // PopulateMerge ends its chain by comparing pointers, so it gets the owner of the info;
        // the bound item may be another object of that kind.
        BaseItemScript* kind = info->BaseItem();
        for (BaseItemScript* root : info->BaseMergeItems())
            line()->PopulateMerge(*root, kind);
        for (BaseItemScript* producer : info->HarvestableFrom)
            line()->PopulateHarvest(*producer, kind);
        for (const auto& recipe : info->GetCraftableFromRecipeInfos())
            line()->PopulateCrafting(recipe);
        for (BaseItemScript* consumable : info->CollectableFrom)
            line()->PopulateConsume(*consumable, kind);
        for (const std::string& text : info->additionalObtainingText)
            line()->PopulateText(text);
    }
    CodelessView::UpdateUI();
}
