#include "items/info/MissingItemWindow.h"

#include "engine/core/Types.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/cards/CraftingItemView.h"

REGISTER_TYPE(MissingItemWindow)

void MissingItemWindow::Populate(BaseItemScript& item, DefaultMenu* owner)
{
    itemView->Populate(&item, 1, true, false);
    _owner = owner;
    _item = &item;
}

void MissingItemWindow::GoToItem()
{
    CloseMenu();
    // LATER(progression): the owner, or else a new collection window, renders the item's page
    ItemHints::ShowInCollection(*_item, true);
}
