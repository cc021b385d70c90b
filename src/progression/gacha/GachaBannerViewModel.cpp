/*
 * Builds a banner from its record and draws prizes in two steps: a bucket by weight, then an item
 * of it with equal chances. The constructor lays the buckets end to end by cumulative weight, and
 * BucketOfRoll finds the one a number falls into. Draw only returns the prizes, and neither takes
 * the price nor stores them.
 */
#include "progression/gacha/GachaBannerViewModel.h"

#include "engine/core/Random.h"
#include "engine/core/Rounding.h"
#include "items/model/BaseItemScript.h"
#include "progression/gacha/GachaBannerInfoExt.h"
#include "progression/gacha/GachaBannerPurchaseOptionViewModel.h"
#include "progression/gacha/GachaBucketViewModel.h"
#include "progression/gacha/GachaManager.h"

REGISTER_TYPE(Gacha::GachaBannerViewModel)

using namespace Gacha;

GachaBannerViewModel::GachaBannerViewModel(const PryxParameters::GachaBannerInfo& info)
    : Info(info), Identifier(info.Identifier())
{
    // The options and the buckets keep a reference to this banner, so it must stay in place as
    // long as they are used.
    SinglePurchase = std::make_shared<GachaBannerPurchaseOptionViewModel>(*this, false);
    MultiPurchase = std::make_shared<GachaBannerPurchaseOptionViewModel>(*this, true);
    // Entries that can't be read add no weight, so an index into Buckets can differ from the one
    // in the table.
    for (int i = 0; i < info.BucketsLength(); ++i)
        if (const auto entry = GachaBannerInfoExt::GetGachaBucketInfo(info, i))
        {
            const auto& [bucket, weight] = *entry;
            // Added before the bucket is made, so its own weight is included: 70, 25 and 5 give
            // 70, 95 and 100.
            TotalBucketWeight += weight;
            Buckets.push_back(std::make_shared<GachaBucketViewModel>(*this, bucket, weight, TotalBucketWeight));
        }
}

bool GachaBannerViewModel::IsUnlocked() const
{
    return AppInterface::GachaManager->IsGachaBannerUnlocked(Identifier);
}

int GachaBannerViewModel::MultiPurchaseDiscount() const
{
    const auto price = float(MultiPurchase->Cost.currencyCost);
    const float singles = float(SinglePurchase->Cost.currencyCost) * float(MultiPurchase->PullCount);
    // With singles at 100 and ten for 900 this is (1000 - 900) / 900, or 11 percent. Without a
    // price it is 0, which avoids dividing by it.
    return price > 0 ? ToNearest((singles - price) / price * 100) : 0;
}

bool GachaBannerViewModel::HasAnythingToDraw() const
{
    // A bucket of weight 0 can't be rolled, so its items don't count here.
    return TotalBucketWeight > 0 &&
           std::any_of(Buckets.begin(), Buckets.end(),
                       [](const auto& bucket) { return bucket->Weight > 0 && !bucket->AvailableItems().empty(); });
}

std::vector<ItemQuantity> GachaBannerViewModel::Draw(int pullCount) const
{
    std::vector<ItemQuantity> results;
    // A single pull has no guaranteed prizes.
    if (pullCount > 1)
        for (const auto& bucket : Buckets)
            ChooseRandomItems(*bucket, bucket->GuaranteedCount(), results);

    std::vector<int> pullsOfBucket(Buckets.size());
    // The guaranteed prizes use up pulls: with 10 pulls and 1 guaranteed, 9 are rolled. Counting
    // them by bucket first means each list of items is fetched once for all its rolls.
    for (int pull = int(results.size()); pull < pullCount; ++pull)
        ++pullsOfBucket[ChooseRandomBucket()];
    for (std::size_t i = 0; i < Buckets.size(); ++i)
        ChooseRandomItems(*Buckets[i], pullsOfBucket[i], results);
    return results;
}

int GachaBannerViewModel::ChooseRandomBucket() const
{
    // The upper end has to be exclusive, as a roll equal to the total falls into no bucket and
    // throws.
    return BucketOfRoll(Random::Range(0, TotalBucketWeight));
}

int GachaBannerViewModel::BucketOfRoll(int roll) const
{
    // The first cumulative weight above the roll wins. With 70, 95 and 100, a roll of 69 gives
    // bucket 0, 70 gives 1 and 99 gives 2.
    for (std::size_t i = 0; i < Buckets.size(); ++i)
        if (Buckets[i]->CumulativeWeight > roll)
            return int(i);
    throw std::logic_error(fmt::format("Invalid bucket choice {}.", roll));
}

void GachaBannerViewModel::ChooseRandomItems(const GachaBucketViewModel& bucket, int count,
                                             std::vector<ItemQuantity>& into)
{
    const std::vector<ItemQuantity> candidates = bucket.AvailableItems();
    // Items aren't removed once drawn, so the same prize can come up more than once.
    for (int i = 0; i < count && !candidates.empty(); ++i)
        into.push_back(candidates[Random::Range(0, int(candidates.size()))]);
}

std::shared_ptr<GachaBannerViewModel> GachaViewModel::Find(const std::string& identifier) const
{
    const auto found = Banners.find(identifier);
    return found == Banners.end() ? nullptr : found->second;
}
