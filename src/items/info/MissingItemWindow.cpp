/*
 * Shows an item that the player lacks, with a note on how it stands with it, and leads there on
 * request. Populate stores the item and the owner, so it must come before GoToItem.
 */
#include "items/info/MissingItemWindow.h"

#include "engine/core/Types.h"
#include "items/info/CraftingItemView.h"
#include "items/info/WayToItem.h"
#include "items/kinds/Storable.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "progression/compendium/CompendiumMenu.h"
#include "ui/widgets/Show.h"
#include "world/FirstPlaced.h"

REGISTER_TYPE(MissingItemWindow)

void MissingItemWindow::Populate(BaseItemScript& item, CompendiumMenu* owner)
{
    const bool isInView = GameLevel::Current && GameLevel::Current->Ground->GetCountOfItem(item.uniqueId, true) > 0;
    // An appliance never counts as scarce, so one that isn't lying there gets newNote even if it
    // is discovered.
    const bool isScarce = !item.Find<ApplianceScript>() && (isInView || item.IsDiscovered());
    itemView->Populate(&item, 1, true, false);
    // Lying wins over scarce, which keeps the notes exclusive.
    const bool isLying = FirstPlaced<Storable>(item, true);
    Show(lyingNote, isLying);
    Show(scarceNote, isScarce && !isLying);
    Show(newNote, !isScarce && !isLying);
    _owner = owner;
    _item = &item;
}

void MissingItemWindow::GoToItem()
{
    if (WayToItem::Show(*_item))
        return;
    CloseMenu();
    if (CompendiumMenu* collection = _owner ? _owner.Get() : CompendiumMenu::Open(true))
        collection->RenderItem(*_item);
}
