#include "progression/economy/EnergyReadout.h"

#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "store/StoreWindows.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "ui/widgets/FadingPopup.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(EnergyReadout)

void EnergyReadout::OnFrame()
{
    if (!AppInterface::DooberManager)
        return;
    const EnergyManager& energy = *AppInterface::EnergyManager;
    const int amount = AppInterface::DooberManager->Energy->DisplayedValue();
    const int maximum = energy.ActualMaxEnergy();
    if (amount != _shownEnergy || maximum != _shownMaximum)
    {
        energyTextReadout->SetText(fmt::format("{} / {}", amount, maximum));
        _shownEnergy = amount;
        _shownMaximum = maximum;
    }

    const bool isGrowing = energy.CurrentEnergy() < maximum;
    energyTimerGo->SetActive(isGrowing);
    if (isGrowing)
        energyTimerReadout->SetText(energy.GetFormattedTimeRemaining());
    Show(enabledIcon, MarketManager::IsOpen());
    Show(disabledIcon, !MarketManager::IsOpen());
}

void EnergyReadout::TellOutOfEnergy()
{
    if (const GameOverlayHudMenu* hud = ActiveGameOverlayHudMenu())
        hud->EnergyReadout->ShowOutOfEnergy();
}

void EnergyReadout::ShowOutOfEnergy()
{
    if (outOfEnergyPopup)
        outOfEnergyPopup->Show();
    const int gold = AppInterface::CurrencyManager->goldAmount();
    const auto affordable =
        std::ranges::find_if(energyPrefabs, [=](const auto& item) { return item->goldCost <= gold; });
    const auto gift = [this] { return AppInterface::MarketManager->GetFreeItem(*energyCategory); };
    if (affordable == energyPrefabs.end() && !gift())
        return;
    MarketWindow& market = *ShowShopWindow(); // which may open it only now, with a gift
    if (const Purchasing::MarketCategoryItem* free = gift())
        market.ShowPointerToItem(*free->pack);
    else
        market.ShowPointerToItem(**affordable);
}
