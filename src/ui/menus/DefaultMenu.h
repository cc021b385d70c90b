#pragma once

#include "engine/audio/AudioSource.h"
#include "ui/binding/ObservableComponent.h"
#include "ui/menus/IMenu.h"

class UiGroup;

/// The base of every window. Its template says how it treats the screen behind it, the music and the back key; a
/// window with behaviour of its own derives from it.
class DefaultMenu : public ObservableComponent, public IMenu
{
public:
    enum class BackButtonAction
    {
        CloseMenu,
        Quit,
        Consume, // nothing happens, also not in the windows below
        None     // the window below is asked
    };
    DESCRIBE_NESTED_ENUM(BackButtonAction, CloseMenu, Quit, Consume, None)

    bool useSafeArea = false; // for screens with notches; a desktop has none
    bool shouldDimBackground = false;
    bool allowTouchesBelowMenu = false;
    bool shouldHideMenusBelowMenu = false;
    BackButtonAction backButtonAction = BackButtonAction::CloseMenu;
    bool muteBackgroundMusic = false;
    bool duckBackgroundMusic = false;
    AudioClip loopedBackgroundSound; // plays while the window is shown

    Event<> Closing;
    Event<> Closed;

    virtual void CloseMenu();
    void CloseMenuWithSound();

    /// What the stack has said last.
    bool AreTouchesEnabled() const { return _areTouchesEnabled; }
    bool ShouldBeVisible() const { return _shouldBeVisible; }

    SceneObject& MenuObject() override { return Object(); }
    ::MenuManager* MenuManager() const override;
    void SetMenuManager(::MenuManager* stack) override;
    bool DoesHideMenusBelowMenu() const final { return shouldHideMenusBelowMenu; }
    bool DoesBlockInteractionBelowMenu() const final { return !allowTouchesBelowMenu; }
    void MenuDidBecomeTopMenu() override {}
    void MenuAddedToMenuManager(::MenuManager&) override {}
    void MenuRemovedFromMenuManager(::MenuManager&) override;
    void SetMenuToBeVisible(bool visible) override;
    void SetMenuInteractability(bool interactable) override;
    bool HandleAndroidBackNavigation() override;

    DESCRIBE(DefaultMenu, (ObservableComponent),
             (useSafeArea, shouldDimBackground, allowTouchesBelowMenu, shouldHideMenusBelowMenu, backButtonAction,
              muteBackgroundMusic, duckBackgroundMusic, loopedBackgroundSound, CloseMenu, CloseMenuWithSound))

protected:
    /// Fades, disables and hides the whole window; added when its template has none.
    UiGroup& EnsureCanvasGroupExists();
    virtual void ShowView();
    virtual void HideView();

    void OnDestroyed() override;

private:
    void Dim(bool dims);

    Ref<::MenuManager> _menuManager;
    Ref<UiGroup> _group;
    bool _areTouchesEnabled = false;
    bool _shouldBeVisible = false;
    bool _isDimming = false;
    bool _isClosing = false;
};
