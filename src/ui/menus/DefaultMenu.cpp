/*
 * Carries out what the window stack tells a window: show or hide, take touches or not, leave.
 * Closing starts here, with CloseMenu, but the stack removes the window and calls back into
 * MenuRemovedFromMenuManager. Windows that dim share one backdrop through the list dimming, which
 * changes only in Dim, so that the backdrop is placed again after each change.
 */
#include "ui/menus/DefaultMenu.h"

#include "engine/ui/UiGroup.h"
#include "engine/ui/UiPicture.h"
#include "frame/AppInterface.h"
#include "frame/startup/LifeCycleManagerExtension.h"
#include "ui/SoundManager.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(DefaultMenu)

namespace
{
std::vector<const DefaultMenu*> dimming; // the visible windows that dim, the latest last

constexpr float musicFade = 1, duckedMusic = 0.2f;

/// The one shared backdrop lies right below the latest window that wants it.
void PlaceBackdrop()
{
    SceneObject* backdrop = AppInterface::UIManager ? AppInterface::UIManager->darkenedBackground.Get() : nullptr;
    if (!backdrop)
        return;
    if (dimming.empty() && backdrop->IsActive())
        UiPicture::FadeOut(*backdrop);
    backdrop->SetActive(!dimming.empty());
    if (dimming.empty())
        return;
    const SceneObject& window = dimming.back()->Object();
    backdrop->SetParent(window.Parent(), false);
    backdrop->SetSiblingIndex(window.SiblingIndex());
}
}

void DefaultMenu::SetMenuManager(::MenuManager* stack)
{
    _menuManager = stack;
    // A window taken off its stack without being destroyed can so be closed again in its next one.
    _isClosing = false;
}

::MenuManager* DefaultMenu::MenuManager() const
{
    return _menuManager;
}

void DefaultMenu::CloseMenu()
{
    if (!_menuManager || _isClosing)
        return;
    // Set before Closing is raised, so that a handler that calls CloseMenu, or a second call while
    // the removal waits in the queue, does nothing.
    _isClosing = true;
    Closing.Raise();
    if (::SoundManager* sounds = AppInterface::SoundManager)
    {
        if (muteBackgroundMusic || duckBackgroundMusic)
            sounds->FadeBackgroundMusicToVolume(musicFade, 1);
        if (loopedBackgroundSound)
            sounds->StopMenuBackgroundMusic();
    }
    // If the stack is in the middle of a change, the removal is queued, and Closed is raised
    // before it happens.
    _menuManager->RemoveMenu(this, true);
    Closed.Raise();
}

void DefaultMenu::CloseMenuWithSound()
{
    if (!_menuManager)
        return;
    ::SoundManager::Play(&::SoundManager::MenuTap);
    CloseMenu();
}

void DefaultMenu::MenuRemovedFromMenuManager(::MenuManager&)
{
    Dim(false);
    if (EnsureCanvasGroupExists().alpha > 0)
        UiPicture::FadeOut(Object());
    StopRoutines();
}

void DefaultMenu::OnDestroyed()
{
    // The list dimming holds plain pointers, so a window destroyed without leaving its stack must
    // still be taken out.
    Dim(false);
}

void DefaultMenu::Dim(bool dims)
{
    // Repeated calls change nothing, so a window is in the list once at most.
    if (std::exchange(_isDimming, dims) == dims)
        return;
    if (dims)
        dimming.push_back(this);
    else
        std::erase(dimming, this);
    PlaceBackdrop();
}

void DefaultMenu::SetMenuToBeVisible(bool visible)
{
    _shouldBeVisible = visible;
    Dim(visible && shouldDimBackground);
    // Hiding leaves the music alone; CloseMenu brings it back to full volume.
    if (::SoundManager* sounds = visible ? AppInterface::SoundManager.Get() : nullptr)
    {
        if (muteBackgroundMusic || duckBackgroundMusic)
            sounds->FadeBackgroundMusicToVolume(musicFade, muteBackgroundMusic ? 0 : duckedMusic);
        if (loopedBackgroundSound)
            sounds->PlayMenuBackgroundMusic(loopedBackgroundSound);
    }
    visible ? ShowView() : HideView();
}

void DefaultMenu::SetMenuInteractability(bool interactable)
{
    // Kept for ShowView, as the stack tells visibility before touches.
    _areTouchesEnabled = interactable;
    UiGroup& group = EnsureCanvasGroupExists();
    group.interactable = group.blocksTouches = interactable;
}

bool DefaultMenu::HandleAndroidBackNavigation()
{
    if (backButtonAction == BackButtonAction::CloseMenu)
        CloseMenu();
    else if (backButtonAction == BackButtonAction::Quit)
        LifeCycleManagerExtension::QuitApplication();
    // Consume returns true without doing anything, which keeps the key from the windows below.
    return backButtonAction != BackButtonAction::None;
}

UiGroup& DefaultMenu::EnsureCanvasGroupExists()
{
    if (!_group)
        _group = &UiGroup::Of(Object());
    return *_group;
}

void DefaultMenu::ShowView()
{
    UiGroup& group = EnsureCanvasGroupExists();
    group.alpha = 1;
    group.interactable = group.blocksTouches = _areTouchesEnabled;
}

void DefaultMenu::HideView()
{
    EnsureCanvasGroupExists().Show(false);
}
