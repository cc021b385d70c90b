/*
 * Finds the video service and registers the game with it. Initialize has to run before
 * GormRewardedAds::InitializeAds, which takes the service from Videos().
 */
#include "store/ads/AdsManager.h"

#include "frame/config/GameConfig.h"
#include "store/ads/IVideoService.h"

REGISTER_TYPE(AdsManager)

void AdsManager::Initialize()
{
    _videos = Find<IVideoService>();
    if (_videos)
        _videos->Register(androidGameId, !AppInterface::Config->IsProduction(), enablePerPlacementMode, *this);
}

void AdsManager::OnInitializationFailed(const std::string& error, const std::string& message)
{
    Log::Error("Zimbrel Ads Initialization Failed: {} - {}", error, message);
}
