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
    for (const std::string& path : Content::List("Items"))
        if (auto* item = Content::Template(path).Find<BaseItemScript>())
            allBaseItems.emplace_back(item);
        else
            Log::Error("content/{}.json is no item: it has no BaseItemScript.", path);
    std::stable_sort(allBaseItems.begin(), allBaseItems.end(),
                     [](const auto& a, const auto& b) { return a->uniqueId < b->uniqueId; });
    return allBaseItems;
}
