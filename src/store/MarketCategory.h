#pragma once

#include "store/PurchasablePack.h"

namespace Purchasing
{
/// One thing that the daily market may offer.
struct MarketCategoryItem
{
    Ref<PurchasablePack> pack;
    bool canCostGems = true;
    int stockPerDay = 1; // 0 or less is without limit
    bool alwaysAvailable = false;
    bool showConfirmPopup = false;
    std::string overrideDisplayName;
    ::Sprite overrideIcon;
    Ref<BaseItemScript> requiredDiscoveredItem;
    std::vector<StoreCost> escalatingDiscountCosts; // of the first ones bought on a day

    BaseItemScript* ItemPrefab() const;
    int Quantity() const;
    std::string DisplayName() const; // a text key
    ::Sprite Icon() const;
    /// A decoration in the pantry, or on its way there: one is enough for all places.
    bool IsOwned() const;
    /// The decoration that still has to be put away, if the pantry has none.
    const BaseItemScript* LyingInTown() const;

    DESCRIBE(MarketCategoryItem, (),
             (pack, canCostGems, stockPerDay, alwaysAvailable, showConfirmPopup, overrideDisplayName, overrideIcon,
              requiredDiscoveredItem, escalatingDiscountCosts))
};

/// A shelf of the daily market.
class MarketCategory final : public DataAsset
{
public:
    int maxItemsAvailable = 0;
    std::vector<MarketCategoryItem> items;

    const MarketCategoryItem* ItemOf(const std::string& packName) const;

    DESCRIBE(MarketCategory, (DataAsset), (maxItemsAvailable, items))
};
}
