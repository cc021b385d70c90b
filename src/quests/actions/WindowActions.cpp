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

/// Shows the first of these that the level has. An appliance opens its menu, so a free one goes before the others.
class CloseWindowsAndFindItemAction : public Component
{
public:
    std::vector<Ref<BaseItemScript>> itemsToFind;

    void Activate()
    {
        for (const BaseItemScript* kind : itemsToFind)
            if (const LevelItems::Items items = LevelItems::WithId(kind->uniqueId, false); !items.empty())
            {
                const auto free = std::ranges::find_if(items, IsFreeAppliance);
                return Show(free != items.end() ? **free : *items.front());
            }
    }

    DESCRIBE(CloseWindowsAndFindItemAction, (Component), (itemsToFind, Activate))

private:
    static bool IsFreeAppliance(const BaseItemScript* item)
    {
        const auto* appliance = item->Find<ApplianceScript>();
        return appliance && !appliance->IsCooking();
    }

    static void Show(const BaseItemScript& item)
    {
        auto* appliance = item.Find<ApplianceScript>();
        const auto open = [appliance]
        {
            GameLevel::Current->SetSelectedItem(appliance->BaseItem());
            appliance->FinishCooking(); // a dish that waits there would take the tap
            if (!appliance->IsCooking())
                appliance->DidTapItemUi();
        };
        return appliance ? GoAndThen(item, open) : GoAndThen(item);
    }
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
