/*
 * Shows the board's orders as cards, with the progress, the bonus and the time left. Opening the
 * window ties it to the board's DailyOrderScript, and each refresh there rebuilds the cards. A
 * card handed in reports back with its place in the list, which the window passes to the board
 * before it starts the flights. The board keeps the orders; the window only reads them.
 */
#include "kitchen/customers/daily/DailyOrderMenu.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/windows/StoredItemQuantityView.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/customers/daily/DailyOrderRecipe.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/ProgressPanelScript.h"

REGISTER_TYPE(DailyOrderMenu)

void DailyOrderMenu::OpenWithItem(BaseItemScript& item)
{
    ItemTapMenu::OpenWithItem(item);
    _board = item.Find<DailyOrderScript>();
    _board->OrdersRefreshed.Add(this, &DailyOrderMenu::UpdateUI);
    UpdateUI();
}

void DailyOrderMenu::UpdateUI()
{
    const DailyOrderScript::Orders& orders = _board->CurrentOrders();
    bonusRewardImage->sprite = _board->rewardItem->Icon();
    progressPanel->SetMaxValue(float(orders.size()));
    ShowProgress();
    // Old cards go first, as this also runs when the board refreshes while the window is open.
    DestroyChildren(*orderPanel);
    for (std::size_t i = 0; i < orders.size(); ++i)
    {
        DailyOrderRecipe& card = Instantiate(*orderTemplate, orderPanel);
        card.UpdateWithOrder(orders[i]);
        // The index stays right because a new set of orders raises OrdersRefreshed, which replaces
        // the cards.
        card.OrderCompleted.Add(this,
                                [this, i](const DailyOrderRecipe& done) { DailyOrderRecipe_OrderCompleted(done, i); });
    }
}

void DailyOrderMenu::OnFrame()
{
    if (!_board)
        return;
    const TimeSpan left = _board->NextResetUTC() - GameTime::Now();
    // The text is set only when the whole minute changes: 3h 25m 40s left counts as 205 and stays
    // put until it falls to 204.
    if (const auto minutes = std::int64_t(left.TotalMinutes()); std::exchange(_shownMinutes, minutes) != minutes)
        timeLeftLabel->SetText(StringExtensions::GetLocalizedString("{0}h {1}m", left.Hours(), left.Minutes()));
}

void DailyOrderMenu::ShowProgress() const
{
    if (_board)
        progressPanel->SetValue(float(_board->CompletedOrderCount()));
}

void DailyOrderMenu::DailyOrderRecipe_OrderCompleted(const DailyOrderRecipe& card, std::size_t order)
{
    // The board gives the bonus at once, so that closing the window can't lose it. It only shows itself later.
    if (const BaseItemScript* bonus = _board->CompleteOrder(order))
        bonus->Renderer()->FlyIn(bonusRewardImage->Object().Position(), DooberManager::DooberTravelTime, true);
    // This goes by the count, not by bonus, so the message also appears when no item came back to
    // fly in.
    if (_board->CompletedOrderCount() == int(_board->CurrentOrders().size())) // it lands behind this window
        AppInterface::UIManager->SpawnFadingAlertLabel(
            StringExtensions::GetLocalizedString("All delivered! Your gift waits outside."));

    // The bar moves only when the icon arrives, by which time the window may be gone.
    const auto landed = [window = Ref(this)]
    {
        if (window)
            window->ShowProgress();
    };
    const Image& icon = *card.itemQuantityView->image;
    AppInterface::DooberManager->SpawnDoober(icon.Object().Position(), &progressPanel->ValueLabel->Object(), 0, 3,
                                             landed, icon.sprite, true, true);
}
