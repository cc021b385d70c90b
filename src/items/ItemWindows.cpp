// How the windows about items open.

#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowMissingItemWindow(BaseItemScript&)
{
    // LATER(items): fill it with the item and the topmost collection window
    return Open("MissingItemWindow", Sound::None);
}

DefaultMenu* UIManager::ShowBoatStorageMenu()
{
    return Open("BoatStorageWindow");
}

DefaultMenu* UIManager::ShowDesignWindow()
{
    return Open("DesignHUD", Sound::None);
}

DefaultMenu* UIManager::ShowPantryWindow()
{
    return Open("PantryWindow");
}
