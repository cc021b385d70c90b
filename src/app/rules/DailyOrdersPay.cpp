/*
 * Reports items that a daily order may ask for but that earn no gold. It first collects what the
 * order boards name, then judges each item against that set and the dishes' storage category.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/ItemStorageCategory.h"
#include "kitchen/customers/daily/DailyOrderScript.h"

/// They ask for any dish, and for the ingredients that their board names.
void Rules::DailyOrdersPay(Mistakes& mistakes)
{
    const auto& dishes = Content::Asset<ItemStorageCategory>("Storage/Dishes");
    std::set<const BaseItemScript*> ingredients;
    // This takes a pass of its own, since a board may be listed after an ingredient that it names.
    for (const auto& [path, item] : ContentFiles::Items())
        if (const auto* board = item->Find<DailyOrderScript>())
            for (const DailyOrderParams& order : board->randomIngredientOrders)
                ingredients.insert(order.item);
    for (const auto& [path, item] : ContentFiles::Items())
        if ((item->storageCategory == &dishes || ingredients.contains(item)) && item->dailyOrderGoldReward <= 0)
            mistakes.Add(path, "a daily order of it pays nothing: BaseItemScript lacks its dailyOrderGoldReward");
}
