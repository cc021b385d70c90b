/*
 * Fills the tables of known names and uniqueIds one content file at a time, and throws at the
 * first mistake in it.
 */
#include "app/ItemNames.h"

#include "engine/content/Content.h"
#include "items/model/BaseItemScript.h"

void ItemNames::Add(const std::string& path)
{
    const auto fail = [&](const std::string& what) { throw JsonError(fmt::format("content/{}.json: {}", path, what)); };
    const auto* item = Content::Template(path).Find<BaseItemScript>();
    if (!item)
        fail("this is no item, since it extends none of @ItemKinds");
    _names.insert(item->Name());
    // The first file keeps its id, as emplace replaces nothing. Adding the same path twice passes.
    if (const auto [known, isNew] = _byId.emplace(item->uniqueId, path); !isNew && known->second != path)
        fail(fmt::format("{} has the uniqueId {} already", known->second, item->uniqueId));
    if (item->flavors.size() != item->flavorPoints.size())
        fail("BaseItemScript: flavors wants one of flavorPoints for each");
}
