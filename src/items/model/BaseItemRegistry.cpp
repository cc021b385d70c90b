/*
 * Fills the list of item templates from content/Items on the first request, unless it already has
 * entries, and hands out the same list afterwards.
 */
#include "items/model/BaseItemRegistry.h"

#include "engine/content/Content.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(BaseItemRegistry)

const std::vector<Ref<BaseItemScript>>& BaseItemRegistry::AllBaseItems()
{
    if (!allBaseItems.empty())
        return allBaseItems;
    std::vector<Ref<BaseItemScript>> items; // a half-filled list would pass for all
    for (const std::string& path : Content::List("Items"))
        if (auto* item = Content::Template(path).Find<BaseItemScript>())
            items.emplace_back(item);
        else
            Log::Mistake("content/{}.json is no item: it has no BaseItemScript.", path);
    // Ordered by id; items with equal ids keep the order of the content listing.
    std::ranges::stable_sort(items, {}, [](const auto& item) { return item->uniqueId; });
    return allBaseItems = std::move(items);
}
