// The shop from before the daily market: any item, for its gold cost.

#include "engine/core/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/view/BaseItemRendererScript.h"
#include "reports/analytics/CustomEvents.h"
#include "store/StoreCost.h"
#include "store/StoreWindows.h"
#include "ui/SoundManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/CameraManager.h"
#include "world/GameLevel.h"
#include "world/GroundManager.h"

namespace
{
class ShopItemUIOld : public Component
{
public:
    Ref<Label> nameText, costText, descriptionText;
    Ref<Image> icon;

    // Has to come before Buy, which reads the item kept here without a check.
    void SetItem(BaseItemScript& item)
    {
        _item = &item;
        nameText->SetText(StringExtensions::GetLocalizedString(item.displayName));
        descriptionText->SetText(StringExtensions::GetLocalizedString(item.itemDescription));
        costText->SetText(std::to_string(item.goldCost));
        icon->sprite = item.Icon();
    }

    // Looks for room first, then for money, so a player who lacks both hears of the missing room.
    // The gold is taken last.
    void Buy()
    {
        UIManager& ui = *AppInterface::UIManager;
        const auto cell =
            GameLevel::Current->Ground->GetRandomFreeGridPointForItem(_item->gridSize, _item->placeableGroundTypes, -1);
        const Purchasing::StoreCost price{Purchasing::CostType::Gold, _item->goldCost, {}, {}};
        if (!cell)
            ui.SpawnFadingAlertLabel(StringExtensions::GetLocalizedString("Not enough space!"));
        else if (!price.CanAfford())
            ShowNotEnoughMoneyWindow();
        else if (const BaseItemScript* bought = GameLevel::Current->Ground->AddItem(_item->uniqueId, cell))
        {
            // Reached only when AddItem has returned an item. If it returns none, nothing is paid
            // or logged.
            price.SubtractCurrency();
            price.LogSpent("ShopItemUIOld", _item->displayName);
            AnalyticsEventService::CustomEvents::LogItemGained("ShopItemUIOld", nullptr, _item, 1);
            Deliver(*bought);
        }
    }

    DESCRIBE(ShopItemUIOld, (Component), (nameText, costText, descriptionText, icon, Buy))

private:
    // Plays the sound and the effect where the item now stands, then lets its view fly there from
    // the shop cell. Without a camera manager the flight and the camera move are left out.
    void Deliver(const BaseItemScript& bought) const
    {
        SoundManager::Play(&SoundManager::ItemSpawnSound);
        if (const SceneObject* effect = AppInterface::UIManager->buyVFXObject)
            Instantiate(*effect).SetPosition(bought.GetPosition());
        if (!CameraManager::instance)
            return;
        CameraManager& camera = *CameraManager::instance;
        // This cell's position is used as a point of the screen and turned into the ground beneath
        // it. Where there is no ground, the flight starts at the item itself.
        bought.Renderer()->LerpViewFromPointOverTime(
            camera.GroundAt(Object().Position()).value_or(bought.GetPosition()), 0.75f);
        camera.MoveCameraToObject(bought, 0.25f);
    }

    Ref<BaseItemScript> _item;
};
REGISTER_TYPE(ShopItemUIOld)

class ShopWindowOld : public DefaultMenu
{
public:
    Ref<ShopItemUIOld> cellTemplate;
    Ref<SceneObject> grid;

    // The base class shows or hides the menu first; the cells are built only on showing.
    void SetMenuToBeVisible(bool visible) override
    {
        DefaultMenu::SetMenuToBeVisible(visible);
        if (!visible)
            return;
        // The cells of the last opening go first, or the goods would be listed twice.
        DestroyChildren(*grid);
        for (const auto& [id, item] : ItemFactory::AllItemPrefabs())
            if (item->goldCost > 0)
                Instantiate(*cellTemplate, grid).SetItem(*item);
    }

    DESCRIBE(ShopWindowOld, (DefaultMenu), (cellTemplate, grid))
};
REGISTER_TYPE(ShopWindowOld)
}
