/*
 * Holds the prizes of one bucket and works out their odds from its share of the banner's total
 * weight. The total is read at each call and not on construction, because it is still growing
 * while the banner makes its buckets.
 */
#include "progression/gacha/GachaBucketViewModel.h"

#include "engine/core/Rounding.h"
#include "items/model/BaseItemScript.h"
#include "progression/gacha/GachaBannerViewModel.h"
#include "progression/gacha/GachaBucketInfoExt.h"

REGISTER_TYPE(Gacha::GachaBucketViewModel)

using namespace Gacha;

GachaBucketViewModel::GachaBucketViewModel(const GachaBannerViewModel& banner,
                                           const PryxParameters::GachaBucketInfo& info, int weight,
                                           int cumulativeWeight)
    : Banner(banner), Weight(weight), CumulativeWeight(cumulativeWeight), _info(info)
{
    for (int i = 0; i < info.ItemsLength(); ++i)
        if (const auto item = GachaBucketInfoExt::GetGachaBucketItem(info, i))
            AllItems.push_back(*item);
}

std::vector<ItemQuantity> GachaBucketViewModel::AvailableItems() const
{
    // Filters a copy and leaves AllItems whole, so an item appears as soon as it is discovered.
    std::vector<ItemQuantity> items = AllItems;
    if (DiscoveredOnly())
        std::erase_if(items, [](const ItemQuantity& prize) { return !prize.Item->IsDiscovered(); });
    return items;
}

float GachaBucketViewModel::DropChance() const
{
    return Banner.TotalBucketWeight > 0 ? float(Weight) / float(Banner.TotalBucketWeight) : 0;
}

float GachaBucketViewModel::DropChancePercent() const
{
    // Rounded in hundredths of a percent: weight 1 of 3 gives 3333, then 33.33.
    return float(ToNearest(DropChance() * 10000)) / 100;
}

float GachaBucketViewModel::DropChancePercentPerItem() const
{
    const std::size_t items = AvailableItems().size();
    // Starts from the unrounded chance, so no error is carried over: 0.25 shared by 3 items gives
    // 833, then 8.33. An empty bucket gives 0.
    return items > 0 ? float(ToNearest(DropChance() * 10000 / float(items))) / 100 : 0;
}
