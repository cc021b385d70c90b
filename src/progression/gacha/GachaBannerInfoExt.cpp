/*
 * Turns the text fields of a banner's record into numbers: prices, seconds, and buckets with their
 * weights. Text that can't be used as a price or bucket gives an empty result instead of an error,
 * and the callers decide what that means.
 */
#include "progression/gacha/GachaBannerInfoExt.h"

#include "frame/AppInterface.h"
#include "frame/util/Common.h"
#include "frame/util/StringUtils.h"
#include "params/IParameterManager.h"
#include "params/ParameterText.h"

using namespace PryxParameters;
using Purchasing::CostType;
using Purchasing::StoreCost;

StoreCost GachaBannerInfoExt::GetCost(const GachaBannerInfo& banner, bool multi)
{
    // Kept in a variable, so that the parts ToNumbered returns stay valid even if they are views
    // into it.
    const std::string text = multi ? banner.MultiCost() : banner.Cost();
    const auto [currency, amount] = ParameterText::ToNumbered(text);
    // Prices in any other currency are dropped as well. A purchase option whose cost is 0 is then
    // not offered.
    if (!amount || (currency != Common::goldCurrency && currency != Common::gemCurrency))
        return {};
    StoreCost cost;
    cost.costType = currency == Common::gemCurrency ? CostType::Gems : CostType::Gold;
    cost.currencyCost = *amount;
    return cost;
}

std::int64_t GachaBannerInfoExt::FreePullResetSeconds(const GachaBannerInfo& banner)
{
    return StringUtils::DHMToSeconds(banner.FreePullResetDHM());
}

std::int64_t GachaBannerInfoExt::FreePullCooldownSeconds(const GachaBannerInfo& banner)
{
    return StringUtils::DHMToSeconds(banner.FreePullCooldownDHM());
}

std::optional<std::pair<GachaBucketInfo, int>> GachaBannerInfoExt::GetGachaBucketInfo(const GachaBannerInfo& banner,
                                                                                      int bucketIndex)
{
    const std::string text = banner.Buckets(bucketIndex);
    const auto [identifier, weight] = ParameterText::ToNumbered(text);
    // A missing weight and an unknown bucket both give none, and GachaBannerViewModel leaves such
    // an entry out.
    if (!weight)
        return {};
    const auto bucket = AppInterface::ParameterManager->GetParameter<GachaBucketInfo>(std::string(identifier));
    if (!bucket)
        return {};
    return std::pair(*bucket, *weight);
}
