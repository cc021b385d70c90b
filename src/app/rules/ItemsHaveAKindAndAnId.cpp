/*
 * Checks that each file under Items is an item with a positive uniqueId, and that no two share an
 * id or a name. The two maps remember the first file that had each, and a later one is reported
 * against it.
 */
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/model/BaseItemScript.h"

void Rules::ItemsHaveAKindAndAnId(Mistakes& mistakes)
{
    std::map<int, std::string> byId;
    std::map<std::string, std::string> byName;
    // Lists the folder itself, since ContentFiles::Items would already have dropped the files that
    // are no item.
    for (const std::string& path : Content::List("Items"))
    {
        const auto* item = Content::Template(path).Find<BaseItemScript>();
        if (!item || !item->Find<ObtainingAndUsageInfo>())
        {
            mistakes.Add(path, "this is no item, since it extends none of @ItemKinds");
            continue;
        }
        if (item->uniqueId <= 0)
            mistakes.Add(path, "BaseItemScript lacks its uniqueId");
        // emplace keeps the first entry, so with three files of one id the second and third both
        // name the first.
        if (const auto [known, isNew] = byId.emplace(item->uniqueId, path); !isNew)
            mistakes.Add(path, fmt::format("{} has the uniqueId {} already", known->second, item->uniqueId));
        if (const auto [known, isNew] = byName.emplace(item->Name(), path); !isNew)
            mistakes.Add(path, known->second + " has this name already");
        if (item->flavors.size() != item->flavorPoints.size())
            mistakes.Add(path, "BaseItemScript: flavors wants one of flavorPoints for each");
    }
}
