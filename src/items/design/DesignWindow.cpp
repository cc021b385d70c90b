#include "items/design/DesignWindow.h"

#include "engine/core/Types.h"

REGISTER_TYPE(DesignWindow)

void DesignWindow::SetMenuToBeVisible(bool visible)
{
    DefaultMenu::SetMenuToBeVisible(visible);
    _shown = visible ? this : nullptr;
}

void DesignWindow::CloseMenu()
{
    _shown = nullptr;
    DefaultMenu::CloseMenu();
}
