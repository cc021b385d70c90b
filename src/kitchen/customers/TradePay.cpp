/*
 * Works out what a trade is worth, puts its items in their places and later shows them flying in
 * and pays the currencies. A new pay rolls its reward and drops each item at once into the pantry,
 * onto the board or onto a list for the overflow. FlyItems and PayCurrencies then finish the two
 * halves independently, each clearing its own mark of what is open. Debt reads those marks, and
 * the second constructor restores a pay from them.
 */
#include "kitchen/customers/TradePay.h"

#include "engine/core/Rounding.h"
#include "frame/AppInterface.h"
#include "frame/util/Common.h"
#include "items/kinds/Decoration.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/rewards/DooberManager.h"
#include "items/storage/StoredItemManager.h"
#include "items/view/BaseItemRendererScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/customers/NPCTrader.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "progression/stats/PlayerStatsManager.h"
#include "reports/analytics/CustomEvents.h"
#include "world/GameLevel.h"

TradePay::TradePay(const NPCTrader& trader) : _trader(&trader)
{
    // Reward items set on the trader rule out the recipe roll. The pay then uses the payouts of
    // the desired item, one of each reward item, and is never rare.
    if (const auto recipe = trader.DesiredRecipe(); recipe && trader.rewardItems.empty())
        _reward = RecipeInfoExt::GenerateRecipeReward(*recipe, _isRare, trader.GuaranteeRareReward());
    else
        _reward = {.goldAmount = trader.desiredItem->goldPayout,
                   .energyAmount = trader.desiredItem->energyPayout,
                   .items = trader.rewardItems,
                   .itemAmounts = std::vector(trader.rewardItems.size(), 1)};
    DropRewards();
}

TradePay::TradePay(const NPCTrader& trader, const TradeDebt& debt)
    : _trader(&trader), _reward{.goldAmount = debt.gold, .energyAmount = debt.energy},
      _hasPaidCurrencies(!debt.owesCurrencies)
{
    // Only overflow items come back, since pantry and board items were placed before the save. An
    // ID without a prefab is skipped.
    for (const int id : debt.overflowItemIDs)
        if (BaseItemScript* kind = ItemFactory::GetPrefabBaseItem(id))
            _drops.push_back({Drop::To::Overflow, kind});
}

TradeDebt TradePay::Debt() const
{
    // The amounts stay filled in after payment; owesCurrencies alone tells whether they are still
    // due. They are saved unboosted because PayCurrencies applies the boosts of the moment it
    // pays.
    TradeDebt debt{!_hasPaidCurrencies, _reward.goldAmount, _reward.energyAmount, {}};
    for (const auto& [to, item] : _drops)
        if (to == Drop::To::Overflow) // the others are in their places already
            debt.overflowItemIDs.push_back(item->uniqueId);
    return debt;
}

// ---- Items

void TradePay::DropRewards()
{
    for (std::size_t i = 0; i < _reward.items.size(); ++i)
        if (BaseItemScript* kind = _reward.items[i])
        {
            const int amount = _reward.itemAmounts[i];
            AnalyticsEventService::CustomEvents::LogItemGained("NPCTrader", _trader->BaseItem(), kind, amount);
            // Each piece looks for its own place, so of three alike two may land on the board and
            // the third in the overflow.
            for (int piece = 0; piece < amount; ++piece)
                _drops.push_back(Put(*kind));
        }
}

TradePay::Drop TradePay::Put(BaseItemScript& kind) const
{
    if (kind.Find<Decoration>())
    {
        AppInterface::StoredItemManager->AddItemID(kind.uniqueId, 1);
        return {Drop::To::Pantry, &kind};
    }
    BaseItemScript* placed = _trader->BaseItem()->PlaceNearby(kind);
    if (!placed)
        return {Drop::To::Overflow, &kind};
    // Hidden until FlyItems brings it in, though it already holds its cell.
    placed->Renderer()->SetVisible(false);
    return {Drop::To::Board, placed};
}

// Null once the items have flown, which keeps ShowRewardItems from showing them again.
const BaseItemScript* TradePay::FirstItem() const
{
    return _drops.empty() ? nullptr : _reward.ItemPrefab();
}

void TradePay::FlyItems(const glm::vec3& from)
{
    // The list is emptied before the flights start, so a second call does nothing. Overflow items
    // are really handed over only here, whereas for the others this is just the show.
    for (const auto& [to, item] : std::exchange(_drops, {}))
        if (to == Drop::To::Pantry)
            AppInterface::DooberManager->SpawnItemDooberToPantry(from, *item);
        else if (to == Drop::To::Overflow)
            GameLevel::Current->AddItemToOverflowWithDoober(ItemData::Create(item->uniqueId, {0, 0}, false), from);
        else if (item)
            item->Renderer()->FlyIn(from);
}

// ---- Currencies

void TradePay::PayCurrencies()
{
    if (std::exchange(_hasPaidCurrencies, true))
        return;
    const PlayerStatsManager& stats = *AppInterface::PlayerStatsManager;
    const ApplianceScript* maker = AppInterface::OrderStatusManager->GetApplianceThatMakesItem(*_trader->desiredItem);
    // Rounds down after the factor: 15 coins at 1.5 make 22.5, so 22 are paid.
    const auto raised = [](int amount, float factor) { return ToWhole(double(std::floor(factor * float(amount)))); };
    // The appliance's own factor replaces the customer boost for gold; the two don't multiply.
    const int coins = raised(_reward.goldAmount, (maker ? maker->goldEarned : stats.customerGoldBoost).Value());
    const int energy = raised(_reward.energyAmount, stats.customerEnergyBoost.Value());
    const int experience = raised(_trader->expOnTrade, maker ? maker->expEarned.Value() : 1);

    using Analytics = AnalyticsEventService::CustomEvents;
    DooberManager& pickups = *AppInterface::DooberManager;
    const BaseItemScript& payer = *_trader->BaseItem();
    // Each currency paid pushes the next one back by a label's time. With coins and energy the
    // experience waits two delays, with neither it starts at once.
    float delay = 0;
    if (coins > 0)
    {
        pickups.SpawnGoldDoobers(payer.GetPosition(), delay, coins);
        Analytics::LogCurrencyGained("NPCTrader", &payer, Common::goldCurrency, coins);
        delay += DooberManager::DooberLabelDelay;
    }
    if (energy > 0)
    {
        pickups.SpawnEnergyDoobers(payer.GetPosition(), delay, energy);
        Analytics::LogCurrencyGained("NPCTrader", &payer, Common::energyCurrency, energy);
        delay += DooberManager::DooberLabelDelay;
    }
    pickups.SpawnExpDoobers(payer.GetPosition(), delay, experience);
}
