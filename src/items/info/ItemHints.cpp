#include "items/info/ItemHints.h"

#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"

void ItemHints::ShowInCollection(BaseItemScript&, bool backCloses)
{
    // LATER(progression): the compendium scrolls to the item
    AppInterface::UIManager->ShowCompendiumMenu(backCloses);
}

void ItemHints::PointTo(BaseItemScript& kind, const std::string& text)
{
    AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(text), kind.Icon(),
                                                   [&kind] { ShowInCollection(kind, true); });
}
