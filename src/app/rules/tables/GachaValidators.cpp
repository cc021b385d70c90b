/*
 * Checks a gacha banner's costs, pull counts, times and weighted buckets, and a bucket's
 * guaranteed count and items. A banner names its buckets as bucket:weight, and they must exist in
 * the bucket table; a bucket names its items as item:quantity, and they must exist in the item
 * factory. Together the two validators follow the path from a banner to what it can give.
 */
#include "app/rules/tables/FeatureAssertions.h"
#include "app/rules/tables/GameValidators.h"
#include "params/ParameterText.h"
#include "params/records/GachaBannerInfo.h"
#include "params/records/GachaBucketInfo.h"

using namespace Parameters::GameSpecificValidation;
using namespace PryxParameters;

namespace
{
void CheckWeightedBucket(Validator& validator, const std::string& property, const std::string& text)
{
    const auto pieces = ParameterText::Split(text, ':');
    // Without two pieces there is no name or weight to look at, so the other checks are left out.
    if (pieces.size() != 2)
        return validator.AddValueError(property, text, "must be in the format [bucket]:[weight].");
    validator.AssertParameterExists<GachaBucketInfo>(property, std::string(pieces[0]));
    // Text that is no integer becomes -1 and so gets the same error as a negative weight.
    if (ParameterText::ToInt(pieces[1]).value_or(-1) < 0)
        validator.AddValueError(property, text, "must have a positive integer weight.");
}

void CheckBanner(Validator& validator, const GachaBannerInfo& banner)
{
    validator.AssertGoldOrGemsCostString("Cost", banner.Cost());
    validator.AssertGoldOrGemsCostString("MultiCost", banner.MultiCost());
    validator.AssertGreaterOrEqualTo("MultiPullCount", banner.MultiPullCount(), 1);
    validator.AssertThreePartTimeSpanString("FreePullResetDHM", banner.FreePullResetDHM());
    validator.AssertGreaterOrEqualTo("FreePullCount", banner.FreePullCount(), 0);
    validator.AssertThreePartTimeSpanString("FreePullCooldownDHM", banner.FreePullCooldownDHM());
    for (int i = 0; i < banner.BucketsLength(); ++i)
        CheckWeightedBucket(validator, fmt::format("Buckets[{}]", i), banner.Buckets(i));
}

void CheckBucket(Validator& validator, const GachaBucketInfo& bucket)
{
    validator.AssertGreaterOrEqualTo("GuaranteedPerMultiPull", bucket.GuaranteedPerMultiPull(), 0);
    // The minimum of 1 refuses an entry like item:0, which would give nothing.
    for (int i = 0; i < bucket.ItemsLength(); ++i)
        AssertItemQuantityString(validator, "Items", bucket.Items(i), 1);
}
}

bool GachaBannerInfoValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    return Validator::ValidateInfos<GachaBannerInfo>(tables, &GachaBannerInfo::Identifier, CheckBanner)
        .HandOver(errors);
}

bool GachaBucketInfoValidator::AreValidParameters(const IParameterManager& tables, Errors& errors) const
{
    return Validator::ValidateInfos<GachaBucketInfo>(tables, &GachaBucketInfo::Identifier, CheckBucket)
        .HandOver(errors);
}
