/*
 * Switches between an offer to buy the boost and a countdown of the running one. Populate sets up
 * whichever fits, OnFrame keeps the time current and calls Populate when the boost ends, and a
 * completed purchase closes the window.
 */
#include "store/packs/SpeedBoostWindow.h"

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "frame/util/StringUtils.h"
#include "items/model/BaseItemScript.h"
#include "progression/stats/PlayerStatsManager.h"
#include "store/PurchasablePack.h"
#include "store/packs/StruckPrice.h"
#include "ui/binding/StringExtensions.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(SpeedBoostWindow)

void SpeedBoostWindow::OnCreated()
{
    price->buyButton->onClick.Raised.Add(this, &SpeedBoostWindow::BuyButtonPressed);
}

void SpeedBoostWindow::Populate()
{
    const PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    titleText->SetText(StringExtensions::GetLocalizedString(title));
    gemText->SetText(StringExtensions::GetLocalizedString("Plus {0} gems!", stats.SpeedBoostPack()->gemsAmount));
    Show(purchasePanel, !stats.SpeedBoostActive());
    Show(activePanel, stats.SpeedBoostActive());
    // Fills in the time at once instead of a frame later. The two methods don't call each other in
    // a circle: Populate goes to OnFrame only with an active boost, and OnFrame goes back only
    // without one.
    if (stats.SpeedBoostActive())
        return OnFrame();
    discountText->SetText(StringExtensions::GetLocalizedString(discount));
    price->Populate(stats.SpeedBoostPack()->cost.SKUCost(), discountPercent);
}

void SpeedBoostWindow::OnFrame()
{
    const PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    // The active panel serves as the memory of what was shown last. Populate hides it, so the
    // switch to the offer happens once.
    if (stats.SpeedBoostActive())
        timeRemainingText->SetText(StringUtils::ToDHMSString(stats.SpeedBoostTimeRemaining()));
    else if (activePanel->IsActive()) // it has just run out
        Populate();
}

void SpeedBoostWindow::BuyButtonPressed()
{
    InitiateIAP(AppInterface::PlayerStatsManager->SpeedBoostPack()->cost.SKUCost());
}

void SpeedBoostWindow::DidCompleteIAP(const StoreProduct& product)
{
    // The base class deals with the purchase before the window closes.
    IAPWindow::DidCompleteIAP(product);
    CloseMenu();
}
