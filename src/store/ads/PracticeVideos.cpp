/*
 * Plays a video as a window that has to stay open for its full length, and caps how often a
 * placement pays within an hour. Show starts the routine Play, which moves the window on frame by
 * frame and ends by raising one of the two events. Remember saves the times of payment in the
 * preferences, and Start reads them back, so the cap outlasts a restart.
 */
#include "store/ads/PracticeVideos.h"

#include "engine/core/Clock.h"
#include "engine/core/JsonValues.h"
#include "engine/core/Preferences.h"
#include "store/ads/AdsManager.h"
#include "store/ads/PracticeVideoWindow.h"
#include "ui/menus/UIManager.h"

REGISTER_TYPE(PracticeVideos)

static constexpr const char* rewardsPreference = "practice_video_rewards";

void PracticeVideos::Register(const std::string&, bool, bool, AdsManager& listener)
{
    listener.OnInitializationComplete();
}

void PracticeVideos::Start(const std::string&)
{
    _isStarted = true;
    if (const std::string rewards = Preferences::GetText(rewardsPreference); !rewards.empty())
        Guarded("The hour of the videos begins anew",
                [&] { _rewards = FromJson<Rewards>(JsonReader::Parse(rewards)); });
}

static bool IsOfThisHour(std::int64_t then)
{
    // A time that lies ahead, as after the clock was set back, doesn't count. 3599 seconds ago
    // still counts, 3600 doesn't.
    const std::int64_t passed = DateTime::UtcNow().ToEpoch() - then;
    return passed >= 0 && passed < 3600;
}

bool PracticeVideos::IsPlacementCapped(const std::string& placement) const
{
    const auto paid = _rewards.find(placement);
    return paid != _rewards.end() && std::ranges::count_if(paid->second, IsOfThisHour) >= rewardsPerHour;
}

void PracticeVideos::Remember(const std::string& placement)
{
    std::vector<std::int64_t>& times = _rewards[placement];
    std::erase_if(times, std::not_fn(IsOfThisHour));
    times.push_back(DateTime::UtcNow().ToEpoch());
    Preferences::Set(rewardsPreference, ToJson(_rewards).dump());
}

void PracticeVideos::Show(const std::string& placement)
{
    if (IsVideoLoaded())
        _showing = Run(Play(placement));
}

Routine PracticeVideos::Play(std::string placement)
{
    const Ref<PracticeVideoWindow> video = AppInterface::UIManager->SystemStack()->CreateAndAddMenu(window.Get());
    // The Ref turns false when the player closes the window early, which ends the loop without a
    // reward. A pause adds no time but keeps the window open.
    for (float watched = 0; video && watched < video->length; watched += _isPaused ? 0 : Clock::realFrameTime)
    {
        video->ShowMoment(watched);
        co_await NextFrame();
    }
    // Cleared before the events are raised, as IsVideoLoaded says no while it runs and a listener
    // may want the next video.
    _showing = {};
    if (!video)
        co_return EndedWithoutReward.Raise(placement);
    video->CloseMenu();
    // Noted before the event, so that listeners already see the new count.
    Remember(placement);
    Rewarded.Raise(placement);
}
