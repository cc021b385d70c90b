// How a cloud shows what it takes to clear it.
#include "engine/core/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/view/Picture.h"
#include "hud/notifications/NotificationRef.h"
#include "hud/notifications/QueuedNotification.h"
#include "hud/overlays/UIScript.h"
#include "items/design/DesignWindow.h"
#include "items/info/InteractionCostUI.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/StoredItemManager.h"
#include "store/purchases/GormIAPManager.h"
#include "store/purchases/GormIAPTransactionHandler.h"
#include "ui/binding/Localize_Text.h"
#include "ui/binding/StringExtensions.h"
#include "world/GameLevel.h"
#include "world/land/CloudLook.h"
#include "world/land/TapToClear.h"

using Purchasing::CostType;

// Without a UIScript or a prefab UIInstance stays null. The cloud then shows no price and takes no
// taps, but it can still clear for free. For an IAP price the filling waits for the store.
void TapToClear::OnStart()
{
    auto* ui = Find<UIScript>();
    if (!ui || !energyUIPrefab)
        return;
    UIInstance = ui->ShowUI(*energyUIPrefab, energyUIAttach);
    UIInstance->SetReqVisible(reqVisible);
    if (costToClear.costType != CostType::IAP || GormIAPManager::IsReady())
        FillUI();
    else
        Run(FillUIWhenStoreIsReady());
}

Routine TapToClear::FillUIWhenStoreIsReady()
{
    co_await Until(&GormIAPManager::IsReady);
    // The wait can outlast the UI, which ClearForFree may have destroyed meanwhile.
    if (UIInstance)
        FillUI();
}

// With cost type None there is no price to show, so only the level is filled in. The sprite
// override comes last, since the discovered item has been set just before and the override must
// win.
void TapToClear::FillUI()
{
    if (costToClear.costType == CostType::None)
        UIInstance->PopulateLevel(requiredLevel);
    else
        UIInstance->Populate(costToClear, requiredLevel, 1, 1);
    if (UIInstance->placeName)
        UIInstance->placeName->SetLocalizationKey(displayName);
    UIInstance->SetActionText(Verb());
    UIInstance->SetReputationRequirements(reputationRequirements);
    UIInstance->SetDiscoveredItemRequirement(requiredDiscoveredItem);
    if (overrideDiscoveredItemSprite && UIInstance->discoveredItemIcon)
        UIInstance->discoveredItemIcon->sprite = overrideDiscoveredItemSprite;
}

void TapToClear::ShowUI(bool isShown)
{
    if (UIInstance)
        UIInstance->Object().SetActive(isShown);
}

// Setting the pointer to null makes later calls of ShowUI and DestroyUI harmless, and DidTapItemUi
// ignores taps from then on.
void TapToClear::DestroyUI()
{
    if (UIInstance)
        Destroy(&UIInstance->Object());
    UIInstance = nullptr;
}

void TapToClear::OnEnabled()
{
    ShowUI(true);
}

void TapToClear::OnDisabled()
{
    ShowUI(false);
}

// Rests until Setup has run and again once a clearing is under way; without the second test a free
// cloud would start its clearing anew each frame.
void TapToClear::OnFrame()
{
    if (!_isSetup || _isDestroying)
        return;
    ShowUI(!DesignWindow::IsDesignMode());
    Pulse();
    // The tint is laid once, at the first frame in which the cloud could be cleared, and it stays
    // when the player can no longer pay later.
    if (tappableMaterial && modelRoot && !_isTinted && CanDestroy())
    {
        _isTinted = true;
        for (Picture* picture : modelRoot->FindAllBelow<Picture>())
            picture->tint = *tappableMaterial;
    }
    ScheduleNotification();
    // Two kinds clear without a tap: those that cost nothing, once the requirements are met, and
    // those sold through the store, once the SKU has been bought at least one time.
    if (costToClear.costType == CostType::None && PreReqsMet())
        ClearForFree();
    else if (costToClear.costType == CostType::IAP && AppInterface::GormIAPManager &&
             AppInterface::GormIAPManager->transactionHandler->GetTimesPurchasedSKU(costToClear.SKUCost()) > 0)
        ClearForFree();
}

void TapToClear::Pulse()
{
    if (!modelRoot)
        return;
    // The exchange stores the new value and gives the old one, so the lights are switched only in
    // the frame where enableScaling changes, while the scale below is set each frame.
    if (const auto* look = Find<CloudLook>(); look && std::exchange(_isPulsing, enableScaling) != enableScaling)
        look->ShowLights(*modelRoot, enableScaling);
    modelRoot->SetLocalScale(enableScaling ? AppInterface::StoredItemManager->storableScaleCurve.At(Clock::time) : 1.f);
}

// Serves only costs in energy or items. Before a current level exists it leaves without setting
// the flag, so the next frame tries again; after that it is one attempt for the life of this
// component.
void TapToClear::ScheduleNotification()
{
    const bool isEnergy = costToClear.costType == CostType::Energy;
    const bool isItems = costToClear.costType == CostType::Items;
    if (!notification || _hasTriedToNotify || !(isEnergy || isItems) || !GameLevel::Current)
        return;
    _hasTriedToNotify = true;

    QueuedNotification ready;
    ready.text =
        StringExtensions::GetLocalizedString("{0} is ready to {1}!", StringExtensions::GetLocalizedString(displayName),
                                             StringExtensions::GetLocalizedString(Verb()));
    // The price becomes the condition of the notice. A cost of 5 of an item asks for that item's
    // ID and a count of 5, while a cost of 5 energy sets only requiredEnergy.
    if (isItems && costToClear.itemCost)
    {
        ready.requiredItemId = costToClear.itemCost->uniqueId;
        ready.requiredItemCount = costToClear.currencyCost;
    }
    if (isEnergy)
        ready.requiredEnergy = costToClear.currencyCost;
    if (requiredDiscoveredItem)
        ready.requiredDiscoveredItemId = requiredDiscoveredItem->uniqueId;
    ready.requiredLevel = requiredLevel;
    ready.targetLevel = GameLevel::Current->UnlockIndex();

    NotificationRef scheduled{NotificationID()};
    scheduled.Renew(ready);
    // The number is stored only when Renew has changed it; a notice that keeps its number leaves
    // the level's state alone.
    if (scheduled._id != NotificationID())
        ScheduleCloudNotification(scheduled._id);
}
