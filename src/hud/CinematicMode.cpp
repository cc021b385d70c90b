/*
 * Clears the screen for scripted sequences and restores it afterwards. The first start puts up a
 * blocking window, stops camera touches and hides the HUD, tutorial panels and notifications;
 * further starts only raise a counter. The end that brings the counter to zero undoes all this, so
 * each start needs its own end. CinematicScope makes such a pair from its lifetime.
 */
#include "hud/CinematicMode.h"

#include "frame/AppInterface.h"
#include "hud/notifications/NotificationManager.h"
#include "quests/tutorial/TutorialPanelScript.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/EmptyBlockingWindow.h"
#include "world/CameraManager.h"

namespace
{
struct Cinema
{
    int sequences = 0;
    Ref<DefaultMenu> blocker;
    std::vector<Ref<SceneObject>> hidden;
};
PerGame<Cinema> onScreen;

Routine EndCinematicModeLater(float delay)
{
    co_await Seconds(delay);
    EndCinematicMode();
}
}

DefaultMenu* StartCinematicMode()
{
    Cinema& show = onScreen;
    if (show.sequences++ > 0)
        return show.blocker;
    UIManager& ui = *AppInterface::UIManager;
    show.blocker = ui.CreateAndAddMenuFromResource<EmptyBlockingWindow>("EmptyBlockingWindow");
    if (CameraManager::instance)
        CameraManager::instance->SetTouchDisabled(true);
    ui.HideGameOverlayWindow();
    ui.ShowItemUI(false);

    auto& hidden = show.hidden;
    for (const TutorialPanelScript* panel : ui.Object().FindAllBelow<TutorialPanelScript>(false))
        hidden.emplace_back(&panel->Object());
    if (AppInterface::NotificationManager)
        hidden.push_back(AppInterface::NotificationManager->notificationParent);
    // What is already inactive is dropped from the list, or the end would switch on objects that
    // were hidden before the sequence.
    std::erase_if(hidden, [](const auto& object) { return !object || !object->IsActive(); });
    for (const auto& object : hidden)
        object->SetActive(false);
    return show.blocker;
}

void EndCinematicMode()
{
    Cinema& show = onScreen;
    // After two starts the first end leaves 1 and returns. An end without a start doesn't push the
    // counter below zero, but still restores the screen.
    if (show.sequences > 0 && --show.sequences > 0)
        return;
    UIManager& ui = *AppInterface::UIManager;
    if (show.blocker && ui.NormalStack()->WillBeInStack(show.blocker))
        ui.NormalStack()->RemoveMenu(show.blocker, true);
    show.blocker = nullptr;
    if (CameraManager::instance)
        CameraManager::instance->SetTouchDisabled(false);
    ui.ShowGameOverlayWindow();
    ui.ShowItemUI(true);
    // The list is emptied before the objects are switched on, and those destroyed in the meantime
    // are skipped.
    for (const auto& object : std::exchange(show.hidden, {}))
        if (object)
            object->SetActive(true);
}

void EndCinematicMode(float delay)
{
    AppInterface::UIManager->Run(EndCinematicModeLater(delay));
}

CinematicScope::CinematicScope()
{
    if (AppInterface::UIManager)
        StartCinematicMode();
}

CinematicScope::~CinematicScope()
{
    if (AppInterface::UIManager)
        EndCinematicMode();
}
