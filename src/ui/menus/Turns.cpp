/*
 * Decides whether something that comes by itself may show now, and holds back the windows that may
 * not in one queue shared by the stacks. A window enters through Wait, which switches it off, and
 * leaves through Next, first come first served, or through StopWaiting.
 */
#include "ui/menus/Turns.h"

#include "engine/core/Types.h"
#include "engine/ui/LastPress.h"
#include "frame/AppInterface.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(Turns)

bool Turns::IsTaken()
{
    const UIManager* windows = AppInterface::UIManager;
    // On the system stack any window takes the turn, on the normal one only a window that carries
    // Turns.
    const auto takesOne = [](IMenu* menu) { return menu->MenuObject().Find<Turns>(); };
    return speaker || (windows && (!windows->SystemStack()->MenuStack().empty() ||
                                   std::ranges::any_of(windows->NormalStack()->MenuStack(), takesOne)));
}

bool Turns::IsQuiet()
{
    const UIManager* windows = AppInterface::UIManager;
    return !(windows && windows->AnyNonOverlayWindowOpen()) && !IsTaken();
}

bool Turns::IsCalm(float secondsOfRest)
{
    return IsQuiet() && !teacher && LastPress::SecondsOfRest() >= double(secondsOfRest);
}

bool Turns::MustWait(IMenu& menu)
{
    return menu.MenuObject().Find<Turns>() && IsTaken();
}

void Turns::Wait(IMenu& menu)
{
    menu.MenuObject().SetActive(false);
    _waiting.Get().emplace_back(&menu);
}

IMenu* Turns::Next(const MenuManager& stack)
{
    auto& waiting = _waiting.Get();
    while (!waiting.empty() && !waiting.front())
        waiting.pop_front(); // it was destroyed meanwhile
    // Only the front is looked at, so a window of another stack there holds back those behind it.
    if (waiting.empty() || waiting.front()->MenuManager() != &stack || IsTaken())
        return nullptr;
    IMenu* next = waiting.front();
    waiting.pop_front();
    next->MenuObject().SetActive(true);
    return next;
}

bool Turns::StopWaiting(const IMenu& menu)
{
    return std::erase_if(_waiting.Get(), [&](const Ref<IMenu>& one) { return one == &menu; }) > 0;
}
