#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "items/model/BaseItemScript.h"

/// The player can put it into any gap.
void Rules::WhatIsDraggedBarsNoWay(Mistakes& mistakes)
{
    for (const auto& [path, item] : ContentFiles::Items())
        if (item->isDraggable && !item->isWalkable)
            mistakes.Add(path, "what isDraggable must be isWalkable, too");
}
