#include "store/ads/PracticeVideos.h"

#include "engine/core/Clock.h"
#include "store/ads/AdsManager.h"
#include "store/ads/PracticeVideoWindow.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(PracticeVideos)

void PracticeVideos::Register(const std::string&, bool, bool, AdsManager& listener)
{
    listener.OnInitializationComplete();
}

bool PracticeVideos::IsPlacementCapped(const std::string& placement) const
{
    const auto paid = _rewards.find(placement);
    const auto isRecent = [](DateTime then) { return DateTime::UtcNow() - then < TimeSpan::FromMinutes(60); };
    return paid != _rewards.end() && std::ranges::count_if(paid->second, isRecent) >= rewardsPerHour;
}

void PracticeVideos::Show(const std::string& placement)
{
    if (IsVideoLoaded())
        _showing = Run(Play(placement));
}

Routine PracticeVideos::Play(std::string placement)
{
    const Ref<PracticeVideoWindow> video = AppInterface::UIManager->SystemStack()->CreateAndAddMenu(window.Get());
    for (float watched = 0; video && watched < video->length; watched += _isPaused ? 0 : Clock::realFrameTime)
    {
        video->ShowMoment(watched);
        co_await NextFrame();
    }
    _showing = {};
    if (!video)
        co_return EndedWithoutReward.Raise(placement);
    video->CloseMenu();
    _rewards[placement].push_back(DateTime::UtcNow());
    Rewarded.Raise(placement);
}
