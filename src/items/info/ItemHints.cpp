#include "items/info/ItemHints.h"

#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "progression/compendium/CompendiumMenu.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

void ItemHints::ShowInCollection(BaseItemScript& kind, bool backCloses)
{
    auto* open = AppInterface::UIManager->GetMenuOfType<CompendiumMenu>();
    if (CompendiumMenu* collection = open ? open : CompendiumMenu::Open(backCloses))
        collection->ScrollToItem(kind);
}

void ItemHints::PointTo(BaseItemScript& kind, const std::string& text)
{
    AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(text), kind.Icon(),
                                                   [&kind] { ShowInCollection(kind, true); });
}
