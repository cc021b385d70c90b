/*
 * Opens the item-related windows by resource name through the shared UIManager and returns the
 * resulting menu to the caller. Only the missing-item window is filled with data here; the others
 * are opened by name alone.
 */
#include "items/ItemWindows.h"

#include "frame/AppInterface.h"
#include "items/info/MissingItemWindow.h"
#include "progression/compendium/CompendiumMenu.h"
#include "ui/menus/UIManager.h"

DefaultMenu* ShowMissingItemWindow(BaseItemScript& item)
{
    // Fetched before the new window is created, because its populate callback needs it.
    auto* collection = AppInterface::UIManager->GetMenuOfType<CompendiumMenu>();
    return AppInterface::UIManager->CreateAndAddMenuFromResource<MissingItemWindow>(
        "MissingItemWindow", false, [&](MissingItemWindow& window) { window.Populate(item, collection); });
}

DefaultMenu* ShowBoatStorageMenu()
{
    return AppInterface::UIManager->Open("BoatStorageWindow");
}

DefaultMenu* ShowDesignWindow()
{
    return AppInterface::UIManager->Open("DesignHUD", UIManager::Sound::None);
}

DefaultMenu* ShowPantryWindow()
{
    return AppInterface::UIManager->Open("PantryWindow");
}
