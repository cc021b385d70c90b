/*
 * Registers the tap menu and notes which item it opened with.
 */
#include "items/ItemTapMenu.h"

#include "engine/core/Types.h"
#include "items/BaseItemScript.h"

REGISTER_TYPE(ItemTapMenu)

void ItemTapMenu::OpenWithItem(BaseItemScript& item)
{
    Item = &item;
}
