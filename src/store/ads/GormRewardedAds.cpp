/*
 * Connects those who offer a rewarded video with the service that shows it. InitializeAds must
 * come first: it picks the bucket config and the service and listens to the service's two events.
 * ShowRewardedVideo then keeps one request and starts the video, and the event that follows is
 * matched to the request by its placement name. WatchToExpedite and WatchToReceive build on this
 * with callbacks that finish a timer or grant a pack, and then log it. Without a service no video
 * counts as available, and requests are dropped.
 */
#include "store/ads/GormRewardedAds.h"

#include "devtools/DebugMenuScript.h"
#include "engine/content/Content.h"
#include "frame/config/ServiceKeys.h"
#include "frame/time/SessionManager.h"
#include "hud/overlays/IProgressSource.h"
#include "progression/economy/CurrencyManager.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "store/MarketCategory.h"
#include "store/StoreWindows.h"
#include "store/ads/AdBucketsConfig.h"
#include "store/ads/AdsManager.h"
#include "store/ads/IVideoService.h"

namespace
{
/// The one video that is being waited for.
struct VideoRequest
{
    std::string placement;
    GormRewardedAds::Rewarded rewarded;
};

PerGame<VideoRequest> request;
Ref<IVideoService> videos;
Ref<AdBucketsConfig> adBucketsConfig;

// Empties the request before its callback runs, so a second event for the same video finds
// nothing, and the callback may itself ask for another video. A placement that doesn't match
// leaves the request waiting and yields an empty function.
GormRewardedAds::Rewarded TakeRequest(const std::string& placement)
{
    return request.Get().placement == placement ? std::exchange(request.Get(), {}).rewarded : nullptr;
}

void LogVideo(const std::string& placement, const Json& itemExpedited, const Json& rewardReceived)
{
    AnalyticsEventService::LogCustomEvent(
        "ads", {{"ads_type", placement}, {"item_expedited", itemExpedited}, {"reward_received", rewardReceived}});
}
}

void GormRewardedAds::InitializeAds()
{
    const auto configs = Content::AllAssets<AdBucketsConfig>("Ads");
    if (configs.size() > 1)
        Log::Error("Found multiple ad bucket configs, will try to use the first one.");
    adBucketsConfig = configs.empty() ? nullptr : configs.front();

    ::AdsManager& manager = *AppInterface::AdsManager;
    const std::string appKey = ServiceKeys::Read().videoAppKey;
    videos = manager.Videos();
    // A service without the key it needs is treated like no service at all.
    if (videos && videos->NeedsKey() && appKey.empty())
        videos = nullptr;
    if (!videos)
        return;
    videos->Rewarded.Add(&manager,
                         [](const std::string& placement)
                         {
                             if (const Rewarded rewarded = TakeRequest(placement))
                                 rewarded(placement);
                         });
    // The request is thrown away and its callback doesn't run, so whoever asked isn't told.
    videos->EndedWithoutReward.Add(&manager, [](const std::string& placement) { TakeRequest(placement); });
    videos->Start(appKey);
}

void GormRewardedAds::EnterBackground()
{
    if (videos)
        videos->SetPaused(true);
}

void GormRewardedAds::ResumeFromBackground()
{
    if (videos)
        videos->SetPaused(false);
}

std::string GormRewardedAds::PlacementStringForType(PlacementType placement)
{
    // Indexed by PlacementType, so the order must follow the enum. PlacementFlyer with a suffix of
    // "_B" gives "Flier_B".
    constexpr const char* names[] = {"", "Flier", "Store_Energy", "Timer_Expedite"};
    return names[placement] + GetAdPlacementSuffix();
}

std::string GormRewardedAds::GetAdPlacementSuffix()
{
    if (!adBucketsConfig)
        return {};
    return adBucketsConfig->GetAdPlacementSuffix(AppInterface::SessionManager->FirstSessionStartTime(),
                                                 AppInterface::CurrencyManager->totalCentsSpent());
}

bool GormRewardedAds::IsRewardedVideoPlacementAvailable(PlacementType placement)
{
    // PlacementNone asks just whether a video is loaded; the cap is looked at for real placements,
    // unless the debug menu skips ads.
    return videos && videos->IsVideoLoaded() &&
           (placement == PlacementNone || DebugMenuScript::Says(&DebugMenuScript::IsAdSkipMode) ||
            !videos->IsPlacementCapped(PlacementStringForType(placement)));
}

bool GormRewardedAds::CanExpediteTimerWithAd(const IProgressSource& timer)
{
    // The limit is strict: 4:59 qualifies, 5:00 doesn't. A timer that would cost nothing to finish
    // gets no offer either.
    const TimeSpan remaining = timer.TimeRemaining();
    return videos && remaining < TimeSpan::FromMinutes(MaxTimerMinutesToWatchAd) &&
           AppInterface::CurrencyManager->GetExpediteCost(remaining) != 0 &&
           IsRewardedVideoPlacementAvailable(PlacementTimer);
}

void GormRewardedAds::ShowRewardedVideo(PlacementType placement, Rewarded rewarded)
{
    // Tests for a loaded video, not for the cap, which callers check when they make the offer. If
    // none is loaded, `rewarded` is dropped without being run.
    if (!IsRewardedVideoPlacementAvailable(PlacementNone))
        return;
    const std::string name = PlacementStringForType(placement);
    // Stored ahead of Show, so that an event raised from within Show would already find it. It
    // replaces a request that is still waiting.
    request = {name, std::move(rewarded)};
    videos->Show(name);
}

void GormRewardedAds::WatchToExpedite(IProgressSource& timer, const std::string& source, const Action& then)
{
    ShowRewardedVideo(PlacementTimer,
                      [timer = Ref(&timer), source, then](const std::string& placement)
                      {
                          // The timer may have vanished or run out during the video; `then` and
                          // the report follow all the same.
                          if (timer && timer->TimeRemaining() > TimeSpan())
                              timer->CompleteNow();
                          if (then)
                              then();
                          LogVideo(placement, source, nullptr);
                      });
}

void GormRewardedAds::WatchToReceive(PlacementType placement, const Purchasing::MarketCategoryItem& item,
                                     const Action& first)
{
    // The item is copied into the callback, which may run long after the caller's own is gone.
    ShowRewardedVideo(placement,
                      [item, first](const std::string& name)
                      {
                          Guarded("A window failed to hear of a video", first);
                          ShowAdRewardReceivedPopup(item);
                          LogVideo(name, nullptr, item.DisplayName());
                      });
}
