/*
 * Shows the price of a chain's next level and sells it. A click goes to Buy, which either leads on
 * to Improve, by way of a call for each price in items, or takes the player to the first price
 * that can't be paid. Improve checks again, raises the level and redraws. Refresh reads the chain
 * afresh each time, so the button keeps no copy of level or price; it remembers only its own
 * original look.
 */
#include "progression/stats/UpgradeButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "items/ItemWindows.h"
#include "items/info/WayToItem.h"
#include "progression/stats/StatUpgradeChain.h"
#include "quests/StillNeeded.h"
#include "store/market/MarketManager.h"
#include "ui/SoundManager.h"

REGISTER_TYPE(Stats::UpgradeButton)

using namespace Stats;

namespace
{
/// To what can be had at once, or to the market, or to where it comes from when the market doesn't sell it today.
void LeadTo(const Purchasing::StoreCost& missing)
{
    // Only a price in items has its itemCost read; for other prices the first test fails before
    // ShowAtHand is called.
    const bool isItem = missing.costType == Purchasing::CostType::Items;
    if ((isItem && WayToItem::ShowAtHand(*missing.itemCost)) || !MarketManager::IsOpen())
        return;
    if (!isItem)
        missing.DirectToStore();
    else if (!WayToItem::ShowOffer(*missing.itemCost))
        ShowMissingItemWindow(*missing.itemCost);
}
}

StatUpgradeChain* UpgradeButton::Chain() const
{
    return upgradeChain ? upgradeChain.Get() : upgradeChainReference.GetValue<StatUpgradeChain*>();
}

void UpgradeButton::OnStart()
{
    // Taken before the first Refresh, which may overwrite both with the disabled look.
    _originalButtonColor = upgradeButtonImage->color;
    _originalTextStyle = upgradeButtonText->style;
    upgradeButton->onClick.Raised.Add(this, &UpgradeButton::Buy);
    if (AppInterface::MarketManager)
        AppInterface::MarketManager->ItemPurchased.Add(this, &UpgradeButton::Refresh);
    Refresh();
}

void UpgradeButton::Refresh()
{
    const StatUpgradeChain* chain = Chain();
    // With three costs there is an upgrade at levels 0 to 2 and none at level 3. The early return
    // below relies on this, since CurrentCost is then read without a test.
    const bool hasUpgrade = chain && !chain->IsMaxLevel();
    hideWhenNoUpgrade->SetActive(hasUpgrade);
    showWhenNoUpgrade->SetActive(!hasUpgrade);
    upgradeButton->Object().SetActive(hasUpgrade);
    if (!hasUpgrade)
        return;

    const Purchasing::MultiStoreCost cost = *chain->CurrentCost();
    ShowPrice(cost.MainCost(), costText, costIcon);
    const bool hasSecondCost = cost.costs.size() >= 2;
    secondCostObject->SetActive(hasSecondCost);
    if (hasSecondCost)
        ShowPrice(cost.costs[1], costText2, costIcon2);

    // The button goes by the whole cost, while ShowPrice judges each price alone. So one price can
    // look payable on a disabled button.
    const bool canAfford = cost.CanAfford();
    upgradeButtonImage->color = canAfford ? _originalButtonColor : disabledButtonColor;
    upgradeButtonText->style = canAfford ? _originalTextStyle : disabledTextStyle;
}

void UpgradeButton::ShowPrice(const Purchasing::StoreCost& price, Label* text, Image* icon) const
{
    text->style = price.CanAfford() ? _originalTextStyle : insufficientMoneyStyle;
    text->SetText(price.ToString());
    icon->sprite = price.Icon();
}

void UpgradeButton::Buy()
{
    const StatUpgradeChain* chain = Chain();
    if (chain && chain->CanAffordUpgrade())
    {
        // This may run after a delay, so it holds a Ref and tests it before use.
        std::function<void()> improve = [self = Ref(this)]
        {
            if (self)
                self->Improve();
        };
        // The optional is a temporary, so its list is kept in a local variable for the loop to
        // walk.
        const auto costs = chain->CurrentCost()->costs;
        // Each price in items wraps what was there before. With items A and then B, the call for B
        // is made first and is handed the one for A, which is handed Improve.
        for (const Purchasing::StoreCost& price : costs)
            if (price.costType == Purchasing::CostType::Items)
                improve = [price, improve]
                { StillNeeded::GiveAway(*price.itemCost, price.currencyCost, nullptr, improve); };
        improve();
    }
    else if (chain && !chain->IsMaxLevel())
    {
        const auto costs = chain->CurrentCost()->costs;
        const auto missing = std::ranges::find(costs, false, &Purchasing::StoreCost::CanAfford);
        if (missing != costs.end())
            LeadTo(*missing);
    }
    Refresh();
}

void UpgradeButton::Improve()
{
    // Chain and price are looked at again because time may have passed since the click.
    StatUpgradeChain* chain = Chain();
    if (!chain || !chain->CanAffordUpgrade())
        return;
    SoundManager::Play(&SoundManager::BigCelebration);
    chain->DoUpgrade(true);
    Refresh();
}
