/*
 * Saves, closes the game state, disconnects the chat and then asks the engine to quit, as a
 * routine spread over frames. The save comes first, while the DataManager is still there, and the
 * chat last, since only its goodbye is waited for.
 */
#include "frame/startup/LifeCycleManagerExtension.h"

#include "backend/services/state/ChatService.h"
#include "backend/services/state/DataManager.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "frame/AppInterface.h"
#include "frame/save/PersistenceManager.h"
#include "frame/startup/LifeCycleManager.h"

namespace
{
// Measured on Clock::realTime: begun at 10, the wait goes on no further than the first frame at 13
// or later, even if the chat is still disconnecting.
constexpr double longestGoodbye = 3;

Routine CleanUpAndQuit()
{
    try
    {
        co_await LifeCycleManagerExtension::CleanupBeforeQuit();
    }
    catch (...)
    {
        Log::CurrentException("The services were left without goodbye");
    }
    // Stands after the try block so that a failed cleanup can't keep the game open.
    Engine::RequestQuit();
}
}

void LifeCycleManagerExtension::QuitApplication()
{
    LifeCycleManager::Instance().Run(CleanUpAndQuit());
}

Routine LifeCycleManagerExtension::CleanupBeforeQuit()
{
    if (PersistenceManager* save = AppInterface::PersistenceManager)
    {
        save->DoSave();
        save->disableSaving = true; // what the boards do from here on, the game state doesn't know
    }
    if (AppInterface::DataManager)
        AppInterface::DataManager->Dispose();
    AppInterface::DataManager = nullptr;
    if (!AppInterface::ChatService)
        co_return;
    const RoutineHandle goodbye = AppInterface::ChatService->DisconnectAsync();
    for (const double end = Clock::realTime + longestGoodbye; goodbye.IsRunning() && Clock::realTime < end;)
        co_await NextFrame();
}
