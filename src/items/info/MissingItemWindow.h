#pragma once

#include "ui/menus/DefaultMenu.h"

class BaseItemScript;
class CompendiumMenu;
class CraftingItemView;

/// Points from an item that the player lacks to one that lies there to be picked, or to its page in the collection.
class MissingItemWindow : public DefaultMenu
{
public:
    Ref<CraftingItemView> itemView;
    Ref<SceneObject> newNote, scarceNote, lyingNote; // one of them is shown

    /// `owner` is the collection's window from which it was opened, if there is one.
    void Populate(BaseItemScript& item, CompendiumMenu* owner);
    void GoToItem();

    DESCRIBE(MissingItemWindow, (DefaultMenu), (itemView, newNote, scarceNote, lyingNote, GoToItem))

private:
    Ref<CompendiumMenu> _owner;
    Ref<BaseItemScript> _item;
};
