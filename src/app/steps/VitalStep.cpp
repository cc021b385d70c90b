#include "app/steps/VitalStep.h"

#include "frame/AppInterface.h"
#include "frame/startup/LifeCycleManagerExtension.h"
#include "ui/menus/UIManager.h"

bool VitalStep::DoOrTell(const std::function<void()>& work)
{
    try
    {
        work();
        return true;
    }
    catch (...)
    {
        Log::CurrentException("The game can't start");
    }
    AppInterface::UIManager->ShowAlertWindow(
        "Something went wrong",
        "Your game can't be read or written. Make sure that there is room on your disk, and open it again.",
        [] { LifeCycleManagerExtension::QuitApplication(); }, true);
    return false;
}

Routine VitalStep::StandStill()
{
    co_await Until([] { return false; });
}
