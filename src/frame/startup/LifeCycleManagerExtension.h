#pragma once

#include "engine/scene/Routine.h"

/// The orderly way out of the game.
class LifeCycleManagerExtension
{
public:
    /// Ends the game after saying goodbye to the services. Returns at once.
    static void QuitApplication();

    /// Closes the game state and the push channel. The frames that still come find no `AppInterface::DataManager`.
    static Routine CleanupBeforeQuit();
};
