/*
 * Reports each item whose decoration is a trophy and that is marked isSafeToDelete, since a
 * deleted trophy couldn't be won again.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"

/// Each is won once.
void Rules::TrophiesStay(Mistakes& mistakes)
{
    for (const auto& [path, item] : ContentFiles::Items())
        if (const auto* decoration = item->Find<Decoration>();
            decoration && decoration->isTrophy && item->isSafeToDelete)
            mistakes.Add(path, "a trophy must not be isSafeToDelete");
}
