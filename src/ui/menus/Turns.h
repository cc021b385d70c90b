#pragma once

#include "engine/core/PerGame.h"
#include "engine/scene/Component.h"
#include "ui/menus/IMenu.h"

#include <deque>

class MenuManager;

/// What comes by itself takes turns: dialogs, celebrations, offers, the rating question. A window that carries this
/// component waits while another such thing is there: it is made, but neither active nor in its stack.
class Turns : public Component
{
public:
    static inline Ref<Component> speaker; // whose dialog is open
    static inline Ref<Component> teacher; // whose line stays until the player has done what it says

    static bool IsTaken();
    /// No window is open, and nobody speaks.
    static bool IsQuiet();
    /// It is quiet, nobody waits for what the player does next, and the hand rests since some seconds: what comes by
    /// itself now takes no tap, and hides nothing.
    static bool IsCalm(float secondsOfRest);

    // For the stacks.
    static bool MustWait(IMenu& menu);
    static void Wait(IMenu& menu);
    /// The window whose turn has come, active again; none while it hasn't.
    static IMenu* Next(const MenuManager& stack);
    static bool StopWaiting(const IMenu& menu);

    DESCRIBE(Turns, (Component), ())

private:
    static inline PerGame<std::deque<Ref<IMenu>>> _waiting;
};
