#pragma once

#include "store/StoreCost.h"
#include "ui/binding/ObservableObjectBase.h"

namespace Gacha
{
class GachaBannerViewModel;

/// A way to draw from a banner: one pull, which is sometimes free, or several at once, which never are.
class GachaBannerPurchaseOptionViewModel : public LazySubscribingObservableObject
{
public:
    static inline const std::vector<std::string_view> FreePullProperties{"FreeRemaining", "HasFreePulls"};

    GachaBannerPurchaseOptionViewModel(const GachaBannerViewModel& banner, bool isMulti);

    const GachaBannerViewModel& Banner;
    Purchasing::StoreCost Cost;
    int PullCount;
    std::string DisplayName; // a text key
    int FreePerReset;

    std::string LocalizedDisplayName() const;
    /// A mistake in the table's price must not give draws away.
    bool IsOffered() const { return Cost.currencyCost > 0 && PullCount > 0; }
    bool HasFreePulls() const;
    int FreeRemaining() const;
    bool HasRoomInStorage() const;

    DESCRIBE(GachaBannerPurchaseOptionViewModel, (LazySubscribingObservableObject),
             (Cost, PullCount, DisplayName, FreePerReset, LocalizedDisplayName, IsOffered, HasFreePulls, FreeRemaining,
              HasRoomInStorage))

private:
    void Subscribe() override;
    void Unsubscribe() override;

    Subscription _itemAdded, _itemRemoved;
};
}
