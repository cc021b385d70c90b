/*
 * Wraps two account operations of UserIDService with what the rest of the game needs around them.
 * Deleting the identity first disposes of the DataManager and ends by requesting to quit; logging
 * out waits for the task and reports a success.
 */
#include "backend/services/identity/UserIDServiceExtensions.h"

#include "backend/services/identity/UserIDService.h"
#include "backend/services/state/DataManager.h"
#include "engine/Engine.h"
#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"

void UserIDServiceExtensions::GormDeleteLocalIdentifiers(UserIDService& service)
{
    if (AppInterface::DataManager)
        AppInterface::DataManager->Dispose();
    AppInterface::DataManager = nullptr;
    service.DeleteLocalIdentifiers();
    Engine::RequestQuit();
}

void UserIDServiceExtensions::Logout(UserIDService& service)
{
    if (!service.IsValidSession())
        return Log::Error("Session Already Invalid");
    service.LogoutAsync().Then(
        [](const Task<bool>& ended)
        {
            // The UIManager is tested when the task ends, not when it starts, since it may be gone
            // by then.
            if (ended.Result() && AppInterface::UIManager)
                AppInterface::UIManager->ShowAlertWindow("Logout", "Success");
        });
}
