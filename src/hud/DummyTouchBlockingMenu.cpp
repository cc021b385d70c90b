/*
 * Switches this window between catching touches and letting them through, each time the menu stack
 * reports a change or the window's interactability is set.
 */
#include "hud/DummyTouchBlockingMenu.h"

#include "engine/ui/UiGroup.h"
#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(DummyTouchBlockingMenu)

void DummyTouchBlockingMenu::InitalizeWithMenuManager(::MenuManager& stack)
{
    stack.MenuManagerChanged.Add(this, &DummyTouchBlockingMenu::UpdateBlocking);
    // The event tells only of later changes, so the present state is applied here.
    UpdateBlocking();
}

bool DummyTouchBlockingMenu::ShouldWorldBeTouchable()
{
    // Without a UIManager or a HUD the world isn't touchable, and the window blocks.
    const ::UIManager* interface = AppInterface::UIManager;
    const auto* hud = interface ? interface->GetMenuOfType<GameOverlayHudMenu>() : nullptr;
    return hud && hud->AreTouchesEnabled();
}

void DummyTouchBlockingMenu::UpdateBlocking()
{
    UiGroup& group = EnsureCanvasGroupExists();
    group.interactable = group.blocksTouches = !ShouldWorldBeTouchable();
}
