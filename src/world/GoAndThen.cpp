/*
 * Leads the view to an item and runs an action on arrival. GoAndThen closes the windows and passes
 * on to LookAtAndThen, which gives the closure `arrive` to the camera manager, or runs it at once
 * if there is none. The action runs inside `arrive`, while the signs that cover the item are dealt
 * with a frame later by a coroutine on the item's level.
 */
#include "world/GoAndThen.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"
#include "engine/view/Camera.h"
#include "frame/AppInterface.h"
#include "hud/notifications/NotificationManager.h"
#include "hud/overlays/ScreenSpaceItemUI.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/MergeBonusManager.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"

namespace
{
/// Its own signs stay. They all have followed the view only after the frame in which it has arrived.
Routine MakeSignsGiveWay(Ref<const BaseItemScript> item)
{
    constexpr glm::vec3 middle(0, 0.35f, 0);
    co_await NextFrame();
    if (!item || !Camera::Main())
        co_return;
    for (const Graphic* covering : Pointer::HitsAt(Camera::Main()->WorldToScreen(item->GetPosition() + middle)))
        if (auto* sign = covering->FindAbove<ScreenSpaceItemUI>();
            sign && sign->TrackedPoint() && !sign->TrackedPoint()->IsBelow(item->Object()))
            sign->MakeWayFor(*item);
}
}

void GoAndThen(const BaseItemScript& item, std::function<void()> action)
{
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    LookAtAndThen(item, std::move(action));
}

void LookAtAndThen(const BaseItemScript& item, std::function<void()> action)
{
    constexpr float glideTime = 0.5f;
    if (AppInterface::NotificationManager)
        AppInterface::NotificationManager->HasLedTo(item.instanceID);
    const auto arrive = [goal = Ref<const BaseItemScript>(&item), action = std::move(action)]
    {
        // The glide outlasts this call, so the item is checked again here:
        // GroundManager::RemoveItem clears Level, and then neither the signs nor the action
        // follow.
        if (!goal || !goal->Level)
            return;
        MergeBonusManager::MakeWayFor(*goal);
        goal->Level->Run(MakeSignsGiveWay(goal));
        if (action)
            action();
    };
    if (CameraManager::instance)
        CameraManager::instance->MoveCameraToObject(item, glideTime, -1, true, false, arrive);
    else
        arrive();
}
