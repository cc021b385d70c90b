#pragma once

#include "store/MarketCategory.h"
#include "ui/menus/DefaultMenu.h"

class MarketItemView;

/// A choice of small packs, of which a video pays one.
class AdRewardSelectionPopup : public DefaultMenu
{
public:
    static constexpr int MaxGemsPriceCutoff = 10; // what is worth more isn't given away
    static constexpr int MaxItemsToShow = 3;

    Ref<Purchasing::MarketCategory> rewardMarketCategory;
    Ref<MarketItemView> itemViewPrefab;
    Ref<SceneObject> rewardsParent;

    Event<> InitiatedAd;

    void Populate();
    void InitiateEnergyAdWatch(const Purchasing::MarketCategoryItem& item);

    DESCRIBE(AdRewardSelectionPopup, (DefaultMenu), (rewardMarketCategory, itemViewPrefab, rewardsParent))
};
