#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "engine/core/DateTime.h"
#include "engine/core/RetryPause.h"
#include "progression/stats/StatRef.h"

#include <string>
#include <vector>

namespace Purchasing
{
class PurchasablePack;
}
namespace Stats
{
class MutableValueStat;
class StatModifier;
}
struct PlayerStatsState;

/// What the player has done so far, the paid speed boost, and the numbers behind every stat that can change.
class PlayerStatsManager : public QSPersistedManager<PlayerStatsState>
{
public:
    static constexpr const char* TimesPurchasedSpeedBoostSetting = "TimesPurchasedSpeedBoost";

    // Factors of what customers pay, and of energy.
    Stats::StatRef customerGoldBoost = Stats::StatRef::One();
    Stats::StatRef customerEnergyBoost = Stats::StatRef::One();
    Stats::StatRef energyRegenBoost = Stats::StatRef::One();
    Stats::StatRef maxEnergyBoost = Stats::StatRef::One();
    Stats::StatRef customerRareRewardIncrease; // for each customer since the last rare reward
    Ref<Stats::MutableValueStat> customersFedStat;
    Ref<Purchasing::PurchasablePack> speedBoostAndroidPack, speedBoostIOSPack; // the first is sold
    std::vector<Ref<Stats::StatModifier>> speedBoostStats;

    /// Counts one merge and gives the number of all.
    int MergeItem();
    void FedCustomerItem(int customerID, int itemID, bool rolledRareItem);
    int CustomersFed() const;
    int GetCustomersFedItem(int itemID) const;
    int GetTimesCustomerFedItem(int customerID, int itemID) const;
    int CustomersFedSinceLastRareReward() const;
    int TotalGemsSpent() const;
    float PercentChanceForCustomerRareReward(const Stats::StatRef& baseRewardChance) const;

    // Retired: both throw std::logic_error.
    int ScrapsStorageBonus() const;
    void SetScrapsStorageBonus(int bonus);

    bool SpeedBoostActive() const;
    /// Below zero when it is over but has not been ended yet.
    TimeSpan SpeedBoostTimeRemaining() const;
    /// Whoever calls it has been paid.
    void ActivateSpeedBoost();
    void DeactivateSpeedBoost();
    int TimesPurchasedSpeedBoost() const;
    void SetTimesPurchasedSpeedBoost(int times);
    const std::vector<Ref<Stats::StatModifier>>& SpeedBoostStats() const { return speedBoostStats; }
    Purchasing::PurchasablePack* SpeedBoostPack() const { return speedBoostAndroidPack; }

    // The numbers behind stats and modifiers, by asset name. What was never stored takes the default and keeps it.
    int GetMutableValueStat(const std::string& statID, int defaultValue);
    void SetMutableValueStat(const std::string& statID, int value);
    int GetStatModifier(const std::string& statModID, int defaultValue);
    void SetStatModifier(const std::string& statModID, int value);

    DESCRIBE(PlayerStatsManager, (ObservableComponent),
             (customerGoldBoost, customerEnergyBoost, energyRegenBoost, maxEnergyBoost, customerRareRewardIncrease,
              customersFedStat, speedBoostAndroidPack, speedBoostIOSPack, speedBoostStats, CustomersFed, TotalGemsSpent,
              SpeedBoostActive, SpeedBoostTimeRemaining))

private:
    std::string StateModelName() const override { return "Stats"; }
    void OnFrame() override;
    void SetSpeedBoostActive(bool isActive);

    RetryPause _expiryPause;
};
