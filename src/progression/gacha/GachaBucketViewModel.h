#pragma once

#include "engine/core/Described.h"
#include "items/model/ItemQuantity.h"
#include "params/records/GachaBucketInfo.h"

#include <vector>

namespace Gacha
{
class GachaBannerViewModel;

/// Prizes of a banner that are equally likely.
class GachaBucketViewModel : public Described
{
public:
    GachaBucketViewModel(const GachaBannerViewModel& banner, const PryxParameters::GachaBucketInfo& info, int weight,
                         int cumulativeWeight);

    const GachaBannerViewModel& Banner;
    int Weight;
    int CumulativeWeight; // with those of the buckets before it
    std::vector<ItemQuantity> AllItems;

    std::string DisplayName() const { return _info.DisplayName(); }
    bool DiscoveredOnly() const { return _info.DiscoveredOnly(); }
    /// In a draw of several pulls.
    int GuaranteedCount() const { return _info.GuaranteedPerMultiPull(); }
    std::vector<ItemQuantity> AvailableItems() const;

    float DropChance() const;
    // With two decimals.
    float DropChancePercent() const;
    float DropChancePercentPerItem() const;

    DESCRIBE(GachaBucketViewModel, (),
             (Weight, CumulativeWeight, AllItems, DisplayName, DiscoveredOnly, GuaranteedCount, AvailableItems,
              DropChance, DropChancePercent, DropChancePercentPerItem))

private:
    PryxParameters::GachaBucketInfo _info;
};
}
