/*
 * Counts what the player does, runs a timed speed boost and stores the numbers behind stats and
 * modifiers. Changes to the stored state are requested as named actions through DoAction, and
 * results are read back from InternalState(). Stats and modifiers reach their numbers by asset
 * name and keep copies of their own. The boost begins with ActivateSpeedBoost; from then on
 * OnFrame watches its times and ends or restarts it, while the modifiers in speedBoostStats are
 * switched along with it.
 */
#include "progression/stats/PlayerStatsManager.h"

#include "engine/core/Preferences.h"
#include "engine/platform/Screen.h"
#include "frame/time/GameTime.h"
#include "progression/stats/MutableValueStat.h"
#include "progression/stats/StatModifier.h"
#include "reports/analytics/AnalyticsEventService.h"
#include "store/PurchasablePack.h"

struct PlayerStatsState
{
    int mergesMade = 0;
    int customersFedSinceLastRareReward = 0;
    std::map<int, int> customersFedPerItem;
    // The outer key is the customer, the inner one the item.
    std::map<int, std::map<int, int>> customersFedPerTraderPerItem;
    int totalGemsSpent = 0;
    std::int64_t speedBoostStartTs = 0;
    std::int64_t speedBoostExpiresTs = 0;
    bool isSpeedBoostActive = false;
    // A name has no entry until its stat is first read or set.
    std::map<std::string, int> mutableValueStats;
    std::map<std::string, int> statModifiers;

    DESCRIBE(PlayerStatsState, (),
             (mergesMade, customersFedSinceLastRareReward, customersFedPerItem, customersFedPerTraderPerItem,
              totalGemsSpent, speedBoostStartTs, speedBoostExpiresTs, isSpeedBoostActive, mutableValueStats,
              statModifiers))
};

REGISTER_TYPE(PlayerStatsState)
REGISTER_TYPE(PlayerStatsManager)

namespace
{
constexpr const char* scrapsAreRetired = "Scraps storage bonus is deprecated.";

template<class Key>
int NumberOf(const std::map<Key, int>& numbers, const Key& key, int otherwise = 0)
{
    // Looking up with find leaves the map as it is, where operator[] would add an entry for a
    // missing key.
    const auto found = numbers.find(key);
    return found == numbers.end() ? otherwise : found->second;
}
}

int PlayerStatsManager::MergeItem()
{
    DoAction("MergeItemAction");
    // Read after the action, so that the count includes this merge.
    return InternalState().mergesMade;
}

void PlayerStatsManager::FedCustomerItem(int customerID, int itemID, bool rolledRareItem)
{
    // The overall total lives in a stat of its own, so that it can be listened to like other
    // stats; the numbers per item and customer are read from the state.
    if (customersFedStat)
        customersFedStat->SetMutableValue(customersFedStat->MutableValue() + 1);
    DoAction("FeedCustomerAction",
             {{"customerID", customerID}, {"itemID", itemID}, {"rolledRareItem", rolledRareItem}});
}

int PlayerStatsManager::CustomersFed() const
{
    return customersFedStat ? customersFedStat->MutableValue() : 0;
}

int PlayerStatsManager::GetCustomersFedItem(int itemID) const
{
    return NumberOf(InternalState().customersFedPerItem, itemID);
}

int PlayerStatsManager::GetTimesCustomerFedItem(int customerID, int itemID) const
{
    const auto& customers = InternalState().customersFedPerTraderPerItem;
    const auto customer = customers.find(customerID);
    return customer == customers.end() ? 0 : NumberOf(customer->second, itemID);
}

int PlayerStatsManager::CustomersFedSinceLastRareReward() const
{
    return InternalState().customersFedSinceLastRareReward;
}

int PlayerStatsManager::TotalGemsSpent() const
{
    return InternalState().totalGemsSpent;
}

float PlayerStatsManager::PercentChanceForCustomerRareReward(const Stats::StatRef& baseRewardChance) const
{
    // The chance grows with each customer since the last rare reward. With a base of 0.05, an
    // increase of 0.01 and 10 such customers it is (0.05 + 0.1) * 100 = 15 percent.
    const float increase = customerRareRewardIncrease.Value() * float(CustomersFedSinceLastRareReward());
    return (baseRewardChance.Value() + increase) * 100;
}

int PlayerStatsManager::ScrapsStorageBonus() const
{
    throw std::logic_error(scrapsAreRetired);
}

void PlayerStatsManager::SetScrapsStorageBonus(int)
{
    throw std::logic_error(scrapsAreRetired);
}

bool PlayerStatsManager::SpeedBoostActive() const
{
    return InternalState().isSpeedBoostActive;
}

TimeSpan PlayerStatsManager::SpeedBoostTimeRemaining() const
{
    return SpeedBoostActive() ? GameTime::ToDateTime(InternalState().speedBoostExpiresTs) - GameTime::Now()
                              : TimeSpan();
}

int PlayerStatsManager::TimesPurchasedSpeedBoost() const
{
    // Kept in Preferences, apart from the counts in the game state.
    return Preferences::GetInt(TimesPurchasedSpeedBoostSetting);
}

void PlayerStatsManager::SetTimesPurchasedSpeedBoost(int times)
{
    Preferences::Set(TimesPurchasedSpeedBoostSetting, times);
}

void PlayerStatsManager::ActivateSpeedBoost()
{
    SetTimesPurchasedSpeedBoost(TimesPurchasedSpeedBoost() + 1);
    DoAction("ActivateSpeedBoostAction", {{"ts", GameTime::EpochNow()}});
    SetSpeedBoostActive(true);
    // The pack is optional. Its contents are granted at the middle of the screen: a size of 1080
    // by 1920 gives (540, 960, 0).
    if (SpeedBoostPack())
        SpeedBoostPack()->GrantContents(glm::vec3(Screen::Size() / 2.f, 0), true);
}

void PlayerStatsManager::DeactivateSpeedBoost()
{
    DoAction("DeactivateSpeedBoostAction");
    SetSpeedBoostActive(false);
}

void PlayerStatsManager::SetSpeedBoostActive(bool isActive)
{
    // The flag turns into a count of 1 or 0, so activating a boost that already runs does not
    // stack its modifiers.
    for (const auto& modifier : speedBoostStats)
        modifier->SetActiveCount(isActive);
    AnalyticsEventService::LogCustomEvent("stat_speed_boost_change", {{"active", isActive}});
}

void PlayerStatsManager::OnFrame()
{
    if (!SpeedBoostActive() || !_expiryPause.IsOver())
        return;
    // Exactly zero still counts as running; the boost ends once the remainder is negative.
    if (SpeedBoostTimeRemaining() < TimeSpan())
    {
        // The pause begins before the action. Until it is over the test at the top returns early,
        // so the following frames do not send the same action again.
        _expiryPause.Begin();
        DeactivateSpeedBoost();
    }
    else if (GameTime::IsFromAhead(GameTime::ToDateTime(InternalState().speedBoostStartTs), {}))
    {
        _expiryPause.Begin();
        DoAction("RestartSpeedBoostAction", {{"ts", GameTime::EpochNow()}});
    }
}

int PlayerStatsManager::GetMutableValueStat(const std::string& statID, int defaultValue)
{
    // The default is written on the first read. Changing it in the content later does not affect a
    // player who already has an entry.
    if (!InternalState().mutableValueStats.contains(statID))
        SetMutableValueStat(statID, defaultValue);
    return NumberOf(InternalState().mutableValueStats, statID, defaultValue);
}

void PlayerStatsManager::SetMutableValueStat(const std::string& statID, int value)
{
    DoAction("SetMutableValueStatAction", {{"statID", statID}, {"value", value}});
}

int PlayerStatsManager::GetStatModifier(const std::string& statModID, int defaultValue)
{
    if (!InternalState().statModifiers.contains(statModID))
        SetStatModifier(statModID, defaultValue);
    // The default serves again here in case the entry is still absent after the action.
    return NumberOf(InternalState().statModifiers, statModID, defaultValue);
}

void PlayerStatsManager::SetStatModifier(const std::string& statModID, int value)
{
    DoAction("SetStatModifierAction", {{"statModID", statModID}, {"value", value}});
}
