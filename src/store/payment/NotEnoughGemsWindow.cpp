/*
 * Shows gems owned against gems needed, such as 5/20, and on a tap opens the market at its gems
 * before closing itself.
 */
#include "store/payment/NotEnoughGemsWindow.h"

#include "engine/ui/Label.h"
#include "progression/economy/CurrencyManager.h"
#include "store/market/MarketWindow.h"

REGISTER_TYPE(NotEnoughGemsWindow)

void NotEnoughGemsWindow::SetupWithRequiredGems(int requiredGems)
{
    gemsInfoLabel->SetText(fmt::format("{}/{}", AppInterface::CurrencyManager->gemsAmount(), requiredGems));
}

void NotEnoughGemsWindow::OnTapGetGems()
{
    MarketWindow::OpenAt(MarketTab::Gems);
    CloseMenu();
}
