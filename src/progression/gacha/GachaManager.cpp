/*
 * Keeps one view model per banner beside the saved unlock and free-pull state, and carries a draw
 * from payment to granted items. State changes go out as named actions that bring the clock and
 * the table values with them. Both a state update and the once-a-second tick end in TellChanges,
 * which compares the state with what the views were last told and raises just the differences.
 * Initialize has to fill ViewModel.Banners first, because InfoOf, the tick and TellChanges all
 * work from that map.
 */
#include "progression/gacha/GachaManager.h"

#include "frame/time/GameTime.h"
#include "items/model/BaseItemScript.h"
#include "items/storage/ItemStorageCategory.h"
#include "params/IParameterManager.h"
#include "progression/gacha/GachaBannerInfoExt.h"
#include "progression/gacha/GachaBannerPurchaseOptionViewModel.h"
#include "reports/analytics/CustomEvents.h"
#include "store/Reward.h"

REGISTER_TYPE(GachaBannerState)
REGISTER_TYPE(GachaState)
REGISTER_TYPE(Managers::GachaManager)

using namespace Gacha;
using Managers::GachaManager;
using PryxParameters::GachaBannerInfo;

namespace
{
constexpr const char* reportedSource = "GachaManager";
}

void GachaManager::Initialize()
{
    QSPersistedManager::Initialize();
    // The key is the name under which the state stores the banner, so one string finds both.
    for (const GachaBannerInfo& info : AppInterface::ParameterManager->GetParameters<GachaBannerInfo>())
        ViewModel.Banners[info.Identifier()] = std::make_shared<GachaBannerViewModel>(info);
}

const GachaBannerState& GachaManager::StateOf(const std::string& bannerName) const
{
    // Static, because a reference to it is returned. A banner without an entry and one stored as
    // locked read alike: no pulls and both times at 0.
    static const GachaBannerState locked;
    const auto& banners = InternalState().banners;
    const auto found = banners.find(bannerName);
    return found != banners.end() && found->second.isUnlocked ? found->second : locked;
}

const GachaBannerInfo* GachaManager::InfoOf(const std::string& bannerName) const
{
    if (const auto banner = ViewModel.Find(bannerName))
        return &banner->Info;
    // Callers take null as a reason to do nothing, so no action is sent for an unknown banner.
    Log::Mistake("The tables have no banner {}", bannerName);
    return nullptr;
}

bool GachaManager::IsGachaBannerUnlocked(const std::string& bannerName) const
{
    return StateOf(bannerName).isUnlocked;
}

void GachaManager::UnlockGachaBanner(const std::string& bannerName)
{
    if (const GachaBannerInfo* info = InfoOf(bannerName))
        DoAction("UnlockGachaBannerAction", {{"bannerName", bannerName},
                                             {"currentTs", GameTime::EpochNow()},
                                             {"resetDuration", GachaBannerInfoExt::FreePullResetSeconds(*info)},
                                             {"maxFreePulls", info->FreePullCount()}});
}

// ---- Free pulls

bool GachaManager::IsFreePullAvailable(const std::string& bannerName) const
{
    // The unlock has to be asked first: the default state of a locked banner has both times at 0,
    // which the other overload would take for a free pull.
    return IsGachaBannerUnlocked(bannerName) && IsFreePullAvailable(StateOf(bannerName));
}

bool GachaManager::IsFreePullAvailable(const GachaBannerState& banner)
{
    const std::int64_t now = GameTime::EpochNow();
    // The two limits differ by a second. With both times at 100, the cooldown is over at 100, but
    // the count is renewed at 101, as 100 still belongs to the old period. From 101 on a stored
    // count of 0 no longer matters.
    return now >= banner.freePullCooldownReset && (banner.freePullsAvailable > 0 || banner.freePullReset < now);
}

int GachaManager::GetFreePullsRemaining(const std::string& bannerName) const
{
    const GachaBannerState& banner = StateOf(bannerName);
    // The stored count stays as it was when its period runs out, so after that the full count from
    // the tables is given instead. With 0 stored, a reset of 100 and a full count of 3, this gives
    // 0 at 100 and 3 at 101. A locked banner gives the default 0.
    if (!banner.isUnlocked || banner.freePullReset >= GameTime::EpochNow())
        return banner.freePullsAvailable;
    const GachaBannerInfo* info = InfoOf(bannerName);
    return info ? info->FreePullCount() : 0;
}

void GachaManager::ConsumeFreeGachaPull(const std::string& bannerName)
{
    if (const GachaBannerInfo* info = InfoOf(bannerName))
        DoAction("DoGachaFreePullAction", {{"bannerName", bannerName},
                                           {"currentTs", GameTime::EpochNow()},
                                           {"cooldownDuration", GachaBannerInfoExt::FreePullCooldownSeconds(*info)},
                                           {"resetDuration", GachaBannerInfoExt::FreePullResetSeconds(*info)},
                                           {"maxFreePulls", info->FreePullCount()}});
}

// Free pulls come and go by whole seconds, also when the clock jumps.
void GachaManager::OnFrame()
{
    if (!HasState())
        return;
    const std::int64_t now = GameTime::EpochNow();
    // Compared for equality and not for order, so a clock that was set back also counts as a new
    // second.
    if (std::exchange(_toldSecond, now) == now)
        return;
    // A reset time that lies too far ahead for the banner's own period is replaced by sending the
    // unlock again with the present clock, though the banner is unlocked already.
    for (const auto& [name, banner] : ViewModel.Banners)
        if (GameTime::IsFromAhead(GameTime::ToDateTime(StateOf(name).freePullReset),
                                  TimeSpan::FromSeconds(GachaBannerInfoExt::FreePullResetSeconds(banner->Info))))
            UnlockGachaBanner(name);
    TellChanges();
}

void GachaManager::TellChanges()
{
    for (const auto& [name, banner] : ViewModel.Banners)
    {
        const GachaBannerCachedState now{IsGachaBannerUnlocked(name), IsFreePullAvailable(name),
                                         GetFreePullsRemaining(name)};
        // The first visit creates an entry with nothing unlocked and no pulls, so whatever differs
        // from that is told. The new values are stored before anything is raised, so a handler
        // that leads back here doesn't raise them again.
        const GachaBannerCachedState told = std::exchange(_cachedBannerStates[name], now);
        if (now.hasFreePull != told.hasFreePull || now.freeRemaining != told.freeRemaining)
            banner->SinglePurchase->RaisePropertiesChanged(GachaBannerPurchaseOptionViewModel::FreePullProperties);
        if (now.isUnlocked != told.isUnlocked)
            banner->RaisePropertyChanged("IsUnlocked");
    }
}

// ---- A draw

std::optional<std::vector<ItemQuantity>> GachaManager::PurchaseGacha(GachaBannerPurchaseOptionViewModel& option)
{
    // Every check that could refuse the draw stands before the payment; once it is paid, no path
    // returns without results.
    if (!option.IsOffered() || !option.HasRoomInStorage() || !option.Banner.HasAnythingToDraw())
        return {};
    // Noted before the pull is consumed, since that may change the answer and the event still
    // needs it.
    const bool wasFree = option.HasFreePulls();
    if (wasFree)
        ConsumeFreeGachaPull(option.Banner.Identifier);
    else if (option.Cost.CanAfford())
    {
        option.Cost.SubtractCurrency();
        option.Cost.LogSpent(reportedSource, option.DisplayName);
    }
    else
        return {};

    const std::vector<ItemQuantity> results = option.Banner.Draw(option.PullCount);
    for (const auto& [item, count] : results)
    {
        Purchasing::Reward::SpawnItem(*item, count, glm::vec3(0), false, false, false);
        AnalyticsEventService::CustomEvents::LogItemGained(reportedSource, nullptr, item, count);
    }
    // Raised last, so listeners hear of a draw whose items are already spawned and logged.
    GachaPurchased.Raise(option, wasFree);
    return results;
}
