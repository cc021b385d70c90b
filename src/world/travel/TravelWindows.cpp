/*
 * Opens the expedition window and, on request, points at a level in it.
 */
#include "world/travel/TravelWindows.h"

#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"
#include "world/travel/ExpeditionMenu.h"

DefaultMenu* ShowExpeditionMenu()
{
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    return AppInterface::UIManager->Open("ExpeditionWindow");
}

void ShowWayToLevel(const std::string& levelIdentifier)
{
    // The cast gives null for another window or none; then nothing is pointed at.
    if (auto* map = dynamic_cast<ExpeditionMenu*>(ShowExpeditionMenu()))
        map->ShowPointerToLevel(levelIdentifier);
}
