#pragma once

#include "store/MarketCategory.h"

#include <optional>

/// One offer of the day. The game state keeps it; the names are its keys.
struct AvailableItemInfo
{
    std::string categoryName = {};
    std::string itemName = {}; // of its pack
    int amountRemaining = 0;   // -1 never runs out
    bool costsGems = false;    // in place of gold
    bool costsAd = false;
    bool nextOneIsFree = false;

    struct Terms
    {
        Purchasing::StoreCost price;
        bool isOnSale = false;
        int percentOff = 0;
        int amountAtThisPrice = 0;
    };

    // None when this version of the game doesn't know them.
    Purchasing::MarketCategory* Category() const;
    const Purchasing::MarketCategoryItem* Item() const;

    /// Of the next one that is bought.
    Terms GetCost() const;
    Purchasing::StoreCost Cost() const { return GetCost().price; }
    void UpdateFromAnother(const AvailableItemInfo& other);
    /// No item has an offer of its own for a video; the video popup makes its own.
    static std::optional<AvailableItemInfo> AdItemInfo(const Purchasing::MarketCategoryItem&) { return {}; }

    DESCRIBE(AvailableItemInfo, (), (categoryName, itemName, amountRemaining, costsGems, costsAd, nextOneIsFree))
};
