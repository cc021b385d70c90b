#pragma once

#include "ui/menus/DefaultMenu.h"

/// The lowest window of all. It covers the world, and lets touches through only while the HUD itself takes input.
class DummyTouchBlockingMenu : public DefaultMenu
{
public:
    void InitalizeWithMenuManager(::MenuManager& stack);
    void MenuAddedToMenuManager(::MenuManager& stack) override { InitalizeWithMenuManager(stack); }
    bool IsOverlay() const override { return true; }
    void SetMenuInteractability(bool) override { UpdateBlocking(); }

    static bool ShouldWorldBeTouchable();

    DESCRIBE(DummyTouchBlockingMenu, (DefaultMenu), ())

private:
    void UpdateBlocking();
};
