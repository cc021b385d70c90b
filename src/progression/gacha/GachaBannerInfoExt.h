#pragma once

#include "params/records/GachaBannerInfo.h"
#include "params/records/GachaBucketInfo.h"
#include "store/StoreCost.h"

#include <cstdint>
#include <optional>

class GachaBannerInfoExt
{
public:
    /// Free, in gold, when the text is no price.
    static Purchasing::StoreCost GetCost(const PryxParameters::GachaBannerInfo& banner, bool multi);
    static std::int64_t FreePullResetSeconds(const PryxParameters::GachaBannerInfo& banner);
    static std::int64_t FreePullCooldownSeconds(const PryxParameters::GachaBannerInfo& banner);

    /// The bucket and its weight in the draw.
    static std::optional<std::pair<PryxParameters::GachaBucketInfo, int>>
    GetGachaBucketInfo(const PryxParameters::GachaBannerInfo& banner, int bucketIndex);
};
