/*
 * Reports items that a player can gain on a journey but that have no way back. Finds collects what
 * merges, gifts and purchases name, ComesHome knows the ways back, and the rule reports what is in
 * the first and fails the second.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "items/model/DummyItem.h"
#include "items/storage/StoredItemManager.h"
#include "progression/pets/PetParams.h"

#include <nlohmann/json.hpp>

namespace
{
/// All that merges, gifts and purchases make, wherever the player is.
std::set<const BaseItemScript*> Finds()
{
    std::set<const BaseItemScript*> finds;
    // The last item of a chain adds a null, which does no harm: no listed item is null.
    for (const auto& [path, item] : ContentFiles::Items())
        finds.insert(item->nextMergeItem);
    for (const char* folder : {"Competitions", "Events", "Quests", "Store/Offers", "Store/Packs"})
        for (const std::string& path : Content::List(folder))
        {
            // Flattened, each value stands under its whole path, like "/rewards/items/0", so lists
            // are found at any depth. The substr drops the sign before a reference:
            // "@Items/Tomato" becomes "Items/Tomato".
            const Json file = Content::ReadJsonFile(path + ".json").flatten();
            for (const auto& [place, value] : file.items())
                if (place.find("/items/") != place.npos || place.find("/itemRewards/") != place.npos)
                    finds.insert(Content::Template(value.get<std::string>().substr(1)).Find<BaseItemScript>());
        }
    return finds;
}

bool ComesHome(const BaseItemScript& item)
{
    // Dragging helps only together with isTransportable; each of the others is enough alone.
    return (item.isDraggable && item.isTransportable) || item.instantTransport ||
           StoredItemManager::GoesToPantry(item) || item.Find<PetParams>() || item.Find<DummyItem>();
}
}

/// What is merged or won on a journey.
void Rules::FindsComeHome(Mistakes& mistakes)
{
    const auto finds = Finds();
    for (const auto& [path, item] : ContentFiles::Items())
        if (finds.contains(item) && !ComesHome(*item))
            mistakes.Add(path, "it never comes home from a journey: it wants isTransportable or instantTransport");
}
