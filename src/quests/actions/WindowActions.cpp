// What a step of the story does with windows.

#include "kitchen/appliances/ApplianceScript.h"
#include "quests/LevelItems.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GoAndThen.h"
#include "world/PlayersView.h"

namespace
{
class CloseWindows : public Component
{
public:
    void Activate() { AppInterface::UIManager->CloseAllNonOverlayWindows(); }

    DESCRIBE(CloseWindows, (Component), (Activate))
};
REGISTER_TYPE(CloseWindows)

/// Shows the first of these that the level has. An appliance opens its menu.
class CloseWindowsAndFindItemAction : public Component
{
public:
    std::vector<Ref<BaseItemScript>> itemsToFind;

    void Activate()
    {
        for (const BaseItemScript* kind : itemsToFind)
            if (BaseItemScript* item = LevelItems::First(kind, false))
            {
                auto* appliance = item->Find<ApplianceScript>();
                const auto tap = [appliance]
                {
                    GameLevel::Current->SetSelectedItem(appliance->BaseItem());
                    appliance->FinishCooking(); // a dish that waits there would take the tap
                    appliance->DidTapItemUi();
                };
                return appliance ? GoAndThen(*item, tap) : GoAndThen(*item);
            }
    }

    DESCRIBE(CloseWindowsAndFindItemAction, (Component), (itemsToFind, Activate))
};
REGISTER_TYPE(CloseWindowsAndFindItemAction)

/// Nothing frames the town while this lasts: the HUD and the signs over items are gone. Unlike in the cinematic mode,
/// dialogs begin and the player may answer.
class HideInterface : public Component
{
public:
    void Activate() { Show(false); }
    void Deactivate() { Show(true); }

    DESCRIBE(HideInterface, (Component), (Activate, Deactivate))

private:
    void OnDisabled() override { Deactivate(); }

    void Show(bool isShown)
    {
        UIManager* windows = AppInterface::UIManager;
        if (!windows || _isHidden != isShown)
            return;
        _isHidden = !isShown;
        isShown ? windows->ShowGameOverlayWindow() : windows->HideGameOverlayWindow();
        windows->ShowItemUI(isShown);
    }

    bool _isHidden = false;
};
REGISTER_TYPE(HideInterface)

/// A scene fills the picture, however far away the player looked before. Afterwards they look from there again.
class LookFromNear : public Component
{
public:
    Ref<BaseItemScript> item;

    void Activate()
    {
        const BaseItemScript* shown = LevelItems::First(item, false);
        if (!shown || !CameraManager::instance)
            return;
        _zoom.emplace();
        CameraManager::instance->MoveCameraToObject(*shown, 0, CameraManager::instance->cookingZoomOutLevel);
    }
    void Deactivate()
    {
        const std::optional<PlayersZoom> zoom = std::exchange(_zoom, std::nullopt);
        if (const BaseItemScript* shown = zoom ? LevelItems::First(item, false) : nullptr)
            zoom->GiveBack(*shown);
    }

    DESCRIBE(LookFromNear, (Component), (item, Activate, Deactivate))

private:
    void OnDisabled() override { Deactivate(); }

    std::optional<PlayersZoom> _zoom;
};
REGISTER_TYPE(LookFromNear)
}
