// How the map of the levels opens.

#include "ui/menus/UIManager.h"

DefaultMenu* UIManager::ShowExpeditionMenu()
{
    CloseAllNonOverlayWindows();
    return Open("ExpeditionWindow");
}
