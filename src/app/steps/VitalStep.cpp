/*
 * Runs the work of a vital step and turns a throw into an alert whose callback quits the
 * application. The step then stays unfinished, because _isDone takes the false returned here.
 */
#include "app/steps/VitalStep.h"

#include "frame/AppInterface.h"
#include "frame/startup/LifeCycleManagerExtension.h"
#include "ui/menus/UIManager.h"

bool VitalStep::DoOrTell(const std::function<void()>& work, const char* advice)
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
        "Something went wrong", advice, [] { LifeCycleManagerExtension::QuitApplication(); }, true);
    return false;
}

Routine VitalStep::StandStill()
{
    // The condition is never true, so whoever awaits this routine doesn't get past it.
    co_await Until([] { return false; });
}
