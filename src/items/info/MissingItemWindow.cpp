#include "items/info/MissingItemWindow.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/cards/CraftingItemView.h"
#include "progression/compendium/CompendiumMenu.h"

REGISTER_TYPE(MissingItemWindow)

void MissingItemWindow::Populate(BaseItemScript& item, CompendiumMenu* owner)
{
    itemView->Populate(&item, 1, true, false);
    _owner = owner;
    _item = &item;
}

void MissingItemWindow::GoToItem()
{
    CloseMenu();
    if (CompendiumMenu* collection = _owner ? _owner.Get() : CompendiumMenu::Open(true))
        collection->RenderItem(*_item);
}
