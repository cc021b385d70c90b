#pragma once

#include "items/model/ItemQuantity.h"
#include "params/records/GachaBannerInfo.h"
#include "ui/binding/ObservableObjectBase.h"

namespace Gacha
{
class GachaBannerPurchaseOptionViewModel;
class GachaBucketViewModel;

/// One prize draw: what it costs, what it holds, and how it is drawn.
class GachaBannerViewModel : public ObservableObjectBase
{
public:
    explicit GachaBannerViewModel(const PryxParameters::GachaBannerInfo& info);

    PryxParameters::GachaBannerInfo Info;
    std::string Identifier;
    std::shared_ptr<GachaBannerPurchaseOptionViewModel> SinglePurchase, MultiPurchase;
    std::vector<std::shared_ptr<GachaBucketViewModel>> Buckets;
    int TotalBucketWeight = 0;

    bool IsUnlocked() const;
    /// What single pulls would cost more, in percent of the multi pull's price.
    int MultiPurchaseDiscount() const;

    bool HasAnythingToDraw() const;
    /// The guaranteed prizes first, then the others, bucket by bucket. A bucket with nothing available gives nothing.
    std::vector<ItemQuantity> Draw(int pullCount) const;
    /// The index of the bucket that a number below TotalBucketWeight falls into.
    int BucketOfRoll(int roll) const;

    DESCRIBE(GachaBannerViewModel, (ObservableObjectBase),
             (Identifier, SinglePurchase, MultiPurchase, Buckets, TotalBucketWeight, IsUnlocked, MultiPurchaseDiscount))

private:
    int ChooseRandomBucket() const;
    static void ChooseRandomItems(const GachaBucketViewModel& bucket, int count, std::vector<ItemQuantity>& into);
};

/// Every banner of the tables.
struct GachaViewModel
{
    std::map<std::string, std::shared_ptr<GachaBannerViewModel>> Banners;

    std::shared_ptr<GachaBannerViewModel> Find(const std::string& identifier) const;
};
}
