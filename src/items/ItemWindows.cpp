// How the windows about items open.

#include "items/info/MissingItemWindow.h"
#include "progression/compendium/CompendiumMenu.h"
#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowMissingItemWindow(BaseItemScript& item)
{
    auto* collection = GetMenuOfType<CompendiumMenu>();
    return CreateAndAddMenuFromResource<MissingItemWindow>(
        "MissingItemWindow", false, [&](MissingItemWindow& window) { window.Populate(item, collection); });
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
