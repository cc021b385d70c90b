/*
 * Shows one order and hands it in when its button is pressed. UpdateWithOrder fills the card, and
 * TryCompleteOrder checks the pantry and lets GiveAway call HandIn. That takes the items, pays the
 * player and raises OrderCompleted. The card works on its own copy of the order, so the listener
 * has to mark the original as complete.
 */
#include "kitchen/customers/daily/DailyOrderRecipe.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "items/ItemWindows.h"
#include "items/info/ItemHints.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/storage/windows/StoredItemQuantityView.h"
#include "quests/StillNeeded.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(DailyOrderRecipe)

void DailyOrderRecipe::OnCreated()
{
    AppInterface::StoredItemManager->ItemRemoved.Add(this,
                                                     &DailyOrderRecipe::ShowButtonLook); // another card may take it
    itemQuantityView->Clicked.Add(this, &DailyOrderRecipe::ExplainItem);
}

void DailyOrderRecipe::UpdateWithOrder(const DailyOrder& shown)
{
    // The order and its item are set before the labels, whose totals are computed from both. The
    // item must have a prefab; DailyOrderScript replaces sets that name an unknown one when it
    // starts.
    order = shown;
    _requiredItem = ItemFactory::GetPrefabBaseItem(order.itemUniqueId);
    itemQuantityView->shouldOverrideNeededQuantity = true;
    itemQuantityView->neededQuantityOverride = order.requiredQuantity;
    itemQuantityView->PopulateFromStorage(*_requiredItem, true, true);
    rewardGoldLabel->SetText(fmt::format("+{}", TotalGoldReward()));
    rewardExpLabel->SetText(fmt::format("+{}", TotalExpReward()));
    ShowButtonLook();
    UpdateCompletedUI(order.isComplete);
}

void DailyOrderRecipe::ExplainItem(BaseItemScript* item)
{
    if (order.CanBeHandedIn())
        ItemHints::ShowInCollection(*item, true);
    else
        ShowMissingItemWindow(*item);
}

int DailyOrderRecipe::TotalGoldReward() const
{
    // The reward is per piece: 5 gold each for 3 pieces shows and pays 15.
    return _requiredItem->dailyOrderGoldReward * order.requiredQuantity;
}

int DailyOrderRecipe::TotalExpReward() const
{
    return _requiredItem->dailyOrderExpReward * order.requiredQuantity;
}

// Depends on the pantry as well as on the order, so it has to run again when items are removed.
void DailyOrderRecipe::ShowButtonLook()
{
    tradeBtnBg->color = order.CanBeHandedIn() ? defaultBtnBg : disabledBtnBg;
    tradeBtnText->style = order.CanBeHandedIn() ? defaultTextMat : disabledTextMat;
}

void DailyOrderRecipe::UpdateCompletedUI(bool isCompleted) const
{
    Show(itemQuantityView, !isCompleted);
    Show(rewardPanel, !isCompleted);
    Show(tradeButton, !isCompleted);
    Show(completePanel, isCompleted);
}

void DailyOrderRecipe::TryCompleteOrder()
{
    // The button can be pressed at all times, so the press itself must sort out finished orders
    // and those short of items, which get a message instead.
    if (order.isComplete)
        return;
    if (!order.CanBeHandedIn())
        return AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(
            "Collect more {0}!", StringExtensions::GetLocalizedString(_requiredItem->displayName)));
    StillNeeded::GiveAway(*_requiredItem, order.requiredQuantity, nullptr,
                          [self = Ref(this)]
                          {
                              if (self)
                                  self->HandIn();
                          });
}

void DailyOrderRecipe::HandIn()
{
    // GiveAway calls this back, so the order and the pantry are checked again. Nothing is paid
    // unless the removal succeeds.
    if (order.isComplete || !AppInterface::StoredItemManager->RemoveItemID(order.itemUniqueId, order.requiredQuantity))
        return;
    // Set before the event, so listeners see a finished card, and a later call stops at the check
    // above.
    order.isComplete = true;
    UpdateCompletedUI(true);
    if (TotalGoldReward() > 0)
        AppInterface::DooberManager->SpawnGoldDoobers(rewardGoldLabel->Object().Position(), 0, TotalGoldReward(), true);
    if (TotalExpReward() > 0)
        AppInterface::DooberManager->SpawnExpDoobers(rewardExpLabel->Object().Position(), 0, TotalExpReward(), true);
    // Raised last, when the items are taken and the rewards are on their way.
    OrderCompleted.Raise(*this);
}
