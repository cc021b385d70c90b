/*
 * Fills a page once, however it is first reached, and hands a clicked item to the window above it.
 */
#include "progression/compendium/CompendiumPage.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "progression/compendium/CompendiumMenu.h"

REGISTER_TYPE(CompendiumPage)

void CompendiumPage::Initialize()
{
    // The flag is set before Fill runs, so a nested call does nothing.
    if (!std::exchange(_initialized, true))
        Fill();
}

void CompendiumPage::ShowItem(BaseItemScript* item)
{
    if (auto* window = FindAbove<CompendiumMenu>(); window && item)
        window->RenderItem(*item);
}
