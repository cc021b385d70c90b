/*
 * Offers a few cheap packs of one market category as tiles that cost a video. Populate walks
 * through the available offers in their order, passes over the dear ones and hands a callback to
 * each tile. A press on a tile leads through that callback to InitiateEnergyAdWatch, which asks
 * for the video.
 */
#include "store/ads/AdRewardSelectionPopup.h"

#include "progression/economy/CurrencyManager.h"
#include "store/ads/GormRewardedAds.h"
#include "store/market/MarketItemView.h"
#include "store/market/MarketManager.h"

REGISTER_TYPE(AdRewardSelectionPopup)

using namespace Purchasing;

namespace
{
// Gold is measured against the gem cutoff times the exchange rate: at 20 gold a gem, 200 gold
// still passes and 201 doesn't. Prices of other kinds pass.
bool IsTooDearForAVideo(const StoreCost& price)
{
    constexpr int cutoff = AdRewardSelectionPopup::MaxGemsPriceCutoff;
    if (price.costType == CostType::Gold)
        return float(price.currencyCost) > cutoff * AppInterface::CurrencyManager->GemsToGold();
    return price.costType == CostType::Gems && price.currencyCost > cutoff;
}
}

void AdRewardSelectionPopup::Populate()
{
    int shown = 0;
    for (const AvailableItemInfo& offer : AppInterface::MarketManager->GetAvailableItems(*rewardMarketCategory))
    {
        if (IsTooDearForAVideo(offer.Cost()))
            continue;
        const AvailableItemInfo forAVideo{.categoryName = rewardMarketCategory->Name(),
                                          .itemName = offer.itemName,
                                          .amountRemaining = -1,
                                          .costsAd = true};
        Instantiate(*itemViewPrefab, rewardsParent)
            .Populate(forAVideo, {}, [this](const MarketCategoryItem& item) { InitiateEnergyAdWatch(item); });
        if (++shown == MaxItemsToShow)
            break;
    }
}

void AdRewardSelectionPopup::InitiateEnergyAdWatch(const MarketCategoryItem& item)
{
    // The popup may be closed before the video ends, hence the Ref and the test.
    GormRewardedAds::WatchToReceive(GormRewardedAds::PlacementFlyer, item,
                                    [popup = Ref(this)]
                                    {
                                        if (popup)
                                            popup->CloseMenu();
                                    });
    InitiatedAd.Raise();
}
