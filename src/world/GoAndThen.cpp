#include "world/GoAndThen.h"

#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/MergeBonusManager.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"

void GoAndThen(const BaseItemScript& item, std::function<void()> action)
{
    AppInterface::UIManager->CloseAllNonOverlayWindows();
    LookAtAndThen(item, std::move(action));
}

void LookAtAndThen(const BaseItemScript& item, std::function<void()> action)
{
    constexpr float glideTime = 0.5f;
    const auto arrive = [goal = Ref<const BaseItemScript>(&item), action = std::move(action)]
    {
        if (!goal || !goal->Level)
            return;
        MergeBonusManager::MakeWayFor(*goal);
        if (action)
            action();
    };
    if (CameraManager::instance)
        CameraManager::instance->MoveCameraToObject(item, glideTime, -1, true, false, arrive);
    else
        arrive();
}
