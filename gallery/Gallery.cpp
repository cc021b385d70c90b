#include "Gallery.h"

#include "app/DrivenGame.h"
#include "frame/AppInterface.h"
#include "store/notifications/LocalNotificationsManager.h"
#include "ui/menus/UIManager.h"

namespace
{
std::vector<Gallery::Row>& AllRows()
{
    static std::vector<Gallery::Row> rows;
    return rows;
}
}

bool Gallery::Add(const std::vector<Row>& rows)
{
    AllRows().insert(AllRows().end(), rows.begin(), rows.end());
    return true;
}

const std::vector<Gallery::Row>& Gallery::Rows()
{
    return AllRows();
}

void Gallery::EnterTown(DrivenGame& game)
{
    LocalNotificationsManager::SetHitNotificationsTrigger(true); // or the first long timer brings a question
    game.Play("wait 1\ntap \"Let's cook!\"\nwait 2");
}

void Gallery::CloseWindows(DrivenGame& game)
{
    UIManager& windows = *AppInterface::UIManager;
    windows.CloseAllNonOverlayWindows();
    for (IMenu* menu : windows.SystemStack()->MenuStack())
        if (auto* window = dynamic_cast<DefaultMenu*>(menu))
            window->CloseMenu();
    game.Wait(1);
}
