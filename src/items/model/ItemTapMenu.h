#pragma once

#include "ui/menus/DefaultMenu.h"

class BaseItemScript;

/// The base of the windows that open when an item is tapped.
class ItemTapMenu : public DefaultMenu
{
public:
    Ref<BaseItemScript> Item;

    virtual void OpenWithItem(BaseItemScript& item);

    DESCRIBE(ItemTapMenu, (DefaultMenu), (Item))
};
