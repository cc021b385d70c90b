#include "world/travel/TravelWindows.h"

#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"

DefaultMenu* ShowExpeditionMenu()
{
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    return AppInterface::UIManager->Open("ExpeditionWindow");
}
