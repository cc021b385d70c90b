#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/draw/SpriteArt.h"
#include "items/model/DummyItem.h"

void Rules::ItemsHaveANameAndAPicture(Mistakes& mistakes)
{
    for (const auto& [path, item] : ContentFiles::Items())
    {
        if (item->displayName.empty())
            mistakes.Add(path, "BaseItemScript lacks its displayName");
        const bool isPlaceholder = item->Find<DummyItem>(); // it asks a town for its picture
        if (!isPlaceholder && !SpriteArt::Exists(item->Icon()))
            mistakes.Add(path, fmt::format("BaseItemRendererScript: there is no picture \"{}\"", item->Icon().name));
    }
}
