/*
 * Remembers the item passed in, replacing the one set before.
 */
#include "items/model/ItemTapMenu.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ItemTapMenu)

void ItemTapMenu::OpenWithItem(BaseItemScript& item)
{
    Item = &item;
}
