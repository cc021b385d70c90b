// Scripted sequences take the input and hide the HUD.

#include "engine/ui/UiGroup.h"
#include "frame/AppInterface.h"
#include "quests/tutorial/TutorialPanelScript.h"
#include "store/notifications/NotificationManager.h"
#include "ui/menus/UIManager.h"
#include "ui/windows/EmptyBlockingWindow.h"
#include "world/CameraManager.h"

DefaultMenu* UIManager::StartCinematicMode()
{
    if (_cinematicDepth++ > 0)
        return _cinematicBlocker;
    _cinematicBlocker = CreateAndAddMenuFromResource<EmptyBlockingWindow>("EmptyBlockingWindow");
    for (const TutorialPanelScript* panel : Object().FindAllBelow<TutorialPanelScript>(false))
        _blockedObjects.emplace_back(&panel->Object());
    if (CameraManager::instance)
        CameraManager::instance->SetTouchDisabled(true);
    HideGameOverlayWindow();
    if (_screenSpaceItemUI)
        _screenSpaceItemUI->Show(false);
    if (AppInterface::NotificationManager)
        _blockedObjects.push_back(AppInterface::NotificationManager->notificationParent);
    std::erase_if(_blockedObjects, [](const auto& object) { return !object || !object->IsActive(); });
    for (const auto& object : _blockedObjects)
        object->SetActive(false);
    return _cinematicBlocker;
}

void UIManager::EndCinematicMode()
{
    if (_cinematicDepth > 0 && --_cinematicDepth > 0)
        return;
    if (_cinematicBlocker && _normalStack->WillBeInStack(_cinematicBlocker))
        _normalStack->RemoveMenu(_cinematicBlocker, true);
    _cinematicBlocker = nullptr;
    if (CameraManager::instance)
        CameraManager::instance->SetTouchDisabled(false);
    ShowGameOverlayWindow();
    if (_screenSpaceItemUI)
        _screenSpaceItemUI->Show(true);
    for (const auto& object : std::exchange(_blockedObjects, {}))
        if (object)
            object->SetActive(true);
}

void UIManager::EndCinematicMode(float delay)
{
    Run(EndCinematicModeLater(delay));
}

Routine UIManager::EndCinematicModeLater(float delay)
{
    co_await Seconds(delay);
    EndCinematicMode();
}
