#pragma once

class MenuManager;
class SceneObject;

/// What a window stack can hold.
class IMenu
{
public:
    virtual ~IMenu() = default;

    /// The object that carries the menu. Its place among its siblings is the order in which menus are drawn.
    virtual SceneObject& MenuObject() = 0;
    /// The stack that holds the menu; none when it is in no stack.
    virtual ::MenuManager* MenuManager() const = 0;
    virtual void SetMenuManager(::MenuManager* stack) = 0;

    /// The HUD and the touch blocker belong to the screen itself, and stay when all windows are closed.
    virtual bool IsOverlay() const { return false; }
    virtual bool DoesHideMenusBelowMenu() const = 0;
    virtual bool DoesBlockInteractionBelowMenu() const = 0;

    virtual void MenuDidBecomeTopMenu() = 0;
    virtual void MenuAddedToMenuManager(::MenuManager& stack) = 0;
    virtual void MenuRemovedFromMenuManager(::MenuManager& stack) = 0;
    virtual void SetMenuToBeVisible(bool visible) = 0;
    virtual void SetMenuInteractability(bool interactable) = 0;
    /// True when the menu has used the back key; otherwise the next one below is asked.
    virtual bool HandleAndroidBackNavigation() = 0;
};
