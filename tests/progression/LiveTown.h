#pragma once

#include "Logged.h"
#include "Purse.h"
#include "app/KeptTown.h"
#include "frame/time/GameTime.h"
#include "progression/economy/CurrencyManager.h"
#include "ui/menus/UIManager.h"

/// A town through which days pass.
class LiveTown : public KeptTown
{
protected:
    LiveTown() { Found(); }

    static bool IsOpen(std::string_view window) { return AppInterface::UIManager->GetMenuWithName(window); }

    void Pass(TimeSpan time)
    {
        game->Skip(time);
        game->Wait(0.1f);
    }
    void PassUntil(DateTime time) { Pass(time - GameTime::Now()); }

    /// Lets a celebration pay, and closes it.
    void Celebrate()
    {
        game->Wait(0.5f);
        Gallery::CloseWindows(*game);
    }
};
