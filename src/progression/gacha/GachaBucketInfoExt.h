/*
 * Declares the step from a bucket's table entry to a prize with its quantity.
 */
#pragma once

#include "items/model/ItemQuantity.h"
#include "params/records/GachaBucketInfo.h"

#include <optional>

class GachaBucketInfoExt
{
public:
    static std::optional<ItemQuantity> GetGachaBucketItem(const PryxParameters::GachaBucketInfo& bucket, int itemIndex);
};
