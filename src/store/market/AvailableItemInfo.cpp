/*
 * Finds the category and item that an offer names, and works out the terms for the next one sold.
 * GetCost decides in steps: a free one ends the matter, then today's discount may replace the
 * pack's price, and last gems or a video may take the place of the result.
 */
#include "store/market/AvailableItemInfo.h"

#include "engine/core/Rounding.h"
#include "items/model/BaseItemScript.h"
#include "progression/economy/CurrencyManager.h"
#include "store/market/MarketManager.h"

REGISTER_TYPE(AvailableItemInfo)

using namespace Purchasing;

MarketCategory* AvailableItemInfo::Category() const
{
    for (const auto& category : AppInterface::MarketManager->categories)
        if (category->Name() == categoryName)
            return category;
    return nullptr;
}

const MarketCategoryItem* AvailableItemInfo::Item() const
{
    const MarketCategory* category = Category();
    return category ? category->ItemOf(itemName) : nullptr;
}

// Unless the next one is free, the market must know the item.
AvailableItemInfo::Terms AvailableItemInfo::GetCost() const
{
    Terms terms{.price = StoreCost::Of(CostType::None), .amountAtThisPrice = amountRemaining};
    if (nextOneIsFree)
        return terms;
    const MarketCategoryItem& item = *Item();
    terms.price = item.pack->cost;

    // With 5 a day and 3 remaining, 2 were bought, so the discount at index 2 applies, to one
    // piece. Endless offers (-1) get no discount.
    const auto boughtToday = std::size_t(std::max(0, item.stockPerDay - amountRemaining));
    if (amountRemaining > 0 && boughtToday < item.escalatingDiscountCosts.size())
    {
        const int usual = terms.price.currencyCost;
        terms.price = item.escalatingDiscountCosts[boughtToday];
        terms.isOnSale = true;
        terms.amountAtThisPrice = 1;
        // 150 in place of 200 gives 0.75 and so 25 percent off. A usual cost of 0 would divide by
        // zero and counts as no saving.
        const float part = usual != 0 ? std::clamp(float(terms.price.currencyCost) / float(usual), 0.f, 1.f) : 1;
        terms.percentOff = ToNearest(double((1 - part) * 100));
    }

    const float gemsToGold = AppInterface::CurrencyManager->GemsToGold();
    // Rounded up: 250 gold at 100 a gem costs 3 gems. Gems win over a video when both are set.
    if (costsGems && gemsToGold > 0)
        terms.price =
            StoreCost::Of(CostType::Gems, ToWhole(double(std::ceil(float(terms.price.currencyCost) / gemsToGold))));
    else if (costsAd && !costsGems)
        terms.price = StoreCost::Of(CostType::AdVideo);
    return terms;
}

void AvailableItemInfo::UpdateFromAnother(const AvailableItemInfo& other)
{
    amountRemaining = other.amountRemaining;
    costsGems = other.costsGems;
    costsAd = other.costsAd;
    nextOneIsFree = other.nextOneIsFree;
}
