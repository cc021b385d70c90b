/*
 * Shows the energy on the HUD and leads a player who has too little to a source of more. The
 * number follows what the DooberManager displays, while the timer follows the real balance in the
 * EnergyManager. ShowOutOfEnergy tries its ways in order: a producer, then the best offer in the
 * shop, and failing both it closes the windows that cover the notice. Other code reaches it
 * through TellOutOfEnergy, which does nothing without an active HUD.
 */
#include "progression/economy/EnergyReadout.h"

#include "engine/ui/Label.h"
#include "frame/AppInterface.h"
#include "hud/GameOverlayHudMenu.h"
#include "items/info/WayToItem.h"
#include "items/model/BaseItemScript.h"
#include "items/rewards/DooberCurrencyViewModel.h"
#include "items/rewards/DooberManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "store/StoreWindows.h"
#include "store/ads/GormRewardedAds.h"
#include "store/market/MarketManager.h"
#include "store/market/MarketWindow.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/FadingPopup.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(EnergyReadout)

void EnergyReadout::OnFrame()
{
    // OnFrame can run before there is a DooberManager to read from.
    if (!AppInterface::DooberManager)
        return;
    const EnergyManager& energy = *AppInterface::EnergyManager;
    const int amount = AppInterface::DooberManager->Energy->DisplayedValue();
    const int maximum = energy.ActualMaxEnergy();
    // The label is written only on a change. Both remembered values start at -1, so the first
    // frame fills it.
    if (amount != _shownEnergy || maximum != _shownMaximum)
    {
        energyTextReadout->SetText(fmt::format("{} / {}", amount, maximum));
        _shownEnergy = amount;
        _shownMaximum = maximum;
    }

    // The real balance decides here, because the displayed amount may differ from it for a while.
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
    // Stops at the first item whose producer could be shown, so the order of energyPrefabs decides
    // where the player is led, and the market is left alone.
    if (std::ranges::any_of(energyPrefabs, [](const auto& item) { return WayToItem::ShowProducer(*item); }))
        return;
    const int gold = AppInterface::CurrencyManager->goldAmount();
    // Has to come before BestOffer, so that the search already sees a market that opens at this
    // moment. One item within the player's gold is enough.
    if (std::ranges::any_of(energyPrefabs, [=](const auto& item) { return item->goldCost <= gold; }))
        AppInterface::MarketManager->Unlock(); // it may open only now, with a gift
    if (const Purchasing::MarketCategoryItem* offer = BestOffer())
        ShowShopWindow()->ShowPointerToItem(*offer->pack);
    else
        AppInterface::UIManager->CloseAllNonOverlayWindows(); // they hide the notice
}

const Purchasing::MarketCategoryItem* EnergyReadout::BestOffer() const
{
    MarketManager& market = *AppInterface::MarketManager;
    // A gift wins at once, without the tests of stock and price below.
    if (const Purchasing::MarketCategoryItem* gift = market.GetFreeItem(*energyCategory))
        return gift;
    auto offers = market.GetAvailableItems(*energyCategory);
    const bool hasVideo = GormRewardedAds::IsRewardedVideoPlacementAvailable(GormRewardedAds::PlacementEnergy);
    // Drops what is sold out, what the player cannot pay, and what costs a video while none is
    // available.
    std::erase_if(offers,
                  [=](const AvailableItemInfo& offer)
                  {
                      const Purchasing::StoreCost price = offer.Cost();
                      return offer.amountRemaining == 0 || !price.CanAfford() ||
                             (price.costType == Purchasing::CostType::AdVideo && !hasVideo);
                  });
    // The outer loop runs over the prefabs, so their order beats that of the market: with prefabs
    // A, B and offers B, A the result is A. Without a match the first remaining offer is taken,
    // and null means that there is none.
    for (const auto& item : energyPrefabs)
        for (const AvailableItemInfo& offer : offers)
            if (offer.Item()->ItemPrefab() == item.Get())
                return offer.Item();
    return offers.empty() ? nullptr : offers.front().Item();
}
