/*
 * Follows each item's nextMergeItem to its end, and reports chains that run in a circle and items
 * that should merge but can't be dragged.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "items/model/BaseItemScript.h"

void Rules::ChainsEnd(Mistakes& mistakes)
{
    for (const auto& [path, item] : ContentFiles::Items())
    {
        std::set<const BaseItemScript*> chain;
        const BaseItemScript* next = item;
        // Stops at the first item met twice, with next still set; a chain that truly ends leaves
        // next null.
        while (next && chain.insert(next).second)
            next = next->nextMergeItem;
        if (next)
            mistakes.Add(path, "nextMergeItem leads round in a circle, over " + next->Name());
        if (item->nextMergeItem && !item->isDraggable)
            mistakes.Add(path, "it can't be merged, since nobody can drag it");
    }
}
