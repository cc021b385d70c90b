#pragma once

#include <functional>
#include <string>

class IProgressSource;

namespace Purchasing
{
struct MarketCategoryItem;
}

/// Videos that the player may watch in place of paying.
class GormRewardedAds
{
public:
    enum PlacementType
    {
        PlacementNone,
        PlacementFlyer,
        PlacementEnergy,
        PlacementTimer
    };
    static constexpr int MaxTimerMinutesToWatchAd = 5;

    using Action = std::function<void()>;
    using Rewarded = std::function<void(const std::string& placement)>;

    static void InitializeAds();
    static void EnterBackground();
    static void ResumeFromBackground();

    static std::string PlacementStringForType(PlacementType placement);
    static std::string GetAdPlacementSuffix();
    static bool IsRewardedVideoPlacementAvailable(PlacementType placement);
    static bool CanExpediteTimerWithAd(const IProgressSource& timer);

    /// `rewarded` runs once, when this very video was watched to its end. Whoever asked may be gone by then.
    static void ShowRewardedVideo(PlacementType placement, Rewarded rewarded = {});
    /// A video that finishes a timer; `then` runs after that.
    static void WatchToExpedite(IProgressSource& timer, const std::string& source, const Action& then = {});
    /// A video that pays a pack of the market; `first` runs before the pack is shown and granted.
    static void WatchToReceive(PlacementType placement, const Purchasing::MarketCategoryItem& item,
                               const Action& first);
};
