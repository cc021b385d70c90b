/*
 * Checks the CreateItems of quests and the tutorial: each id must belong to an item, and each gift
 * must have a place to go.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "items/model/BaseItemScript.h"
#include "quests/actions/CreateItems.h"

void Rules::GiftsArrive(Mistakes& mistakes)
{
    // All ids are gathered before the first gift is looked at.
    std::set<int> known;
    for (const auto& [path, item] : ContentFiles::Items())
        known.insert(item->uniqueId);
    for (const auto& [path, root] : ContentFiles::Stories())
        for (const CreateItems* gift : root->FindAllBelow<CreateItems>())
        {
            for (const int id : gift->itemIDsToCreate)
                if (!known.contains(id))
                    mistakes.Add(path, gift->Object(), fmt::format("CreateItems: no item has the uniqueId {}", id));
            // Three ids with two locations are a mistake, unless addToStorage is set, when
            // locations don't count.
            if (!gift->addToStorage && gift->itemLocations.size() != gift->itemIDsToCreate.size())
                mistakes.Add(path, gift->Object(),
                             "CreateItems wants one of itemLocations for each item, or addToStorage");
        }
}
