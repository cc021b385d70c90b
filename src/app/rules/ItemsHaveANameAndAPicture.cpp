/*
 * Asks each item for a displayName and an icon, and reports the two apart. A DummyItem may go
 * without the icon, but not without the name.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "items/model/DummyItem.h"

void Rules::ItemsHaveANameAndAPicture(Mistakes& mistakes)
{
    for (const auto& [path, item] : ContentFiles::Items())
    {
        if (item->displayName.empty())
            mistakes.Add(path, "BaseItemScript lacks its displayName");
        if (!item->Find<DummyItem>() && !item->Icon()) // a placeholder asks the town for its picture
            mistakes.Add(path, "BaseItemRendererScript lacks its iconSprite");
    }
}
