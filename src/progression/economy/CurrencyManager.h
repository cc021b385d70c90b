#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "progression/economy/ExpediteTariff.h"

struct CurrencyState;

/// The player's gold and gems. Whoever spends tests the balance first, in the same call.
class CurrencyManager : public QSPersistedManager<CurrencyState>
{
public:
    int goldAmount() const;
    int gemsAmount() const;
    /// What a gem is worth in gold.
    float GemsToGold() const { return _gemsToGold; }

    void CollectEarnedGold(int amount) { AddGold(amount); }
    void GiveGold(int amount) { AddGold(amount); }
    void SpendGold(int amount) { AddGold(-std::int64_t(amount)); }
    void DebugAddGold(int amount) { AddGold(amount); }

    void CollectEarnedGems(int amount) { AddGems(amount); }
    void SpendGems(int amount) { AddGems(-std::int64_t(amount)); }
    void PurchaseMergeBonus(int amount) { SpendGems(amount); }
    void DebugAddGems(int amount) { AddGems(amount); }
    /// Gives gems back, and more for real money spent.
    void RefundGems(int gems, float gemsPerDollarSpent);

    /// The gems that it costs to finish a timer now.
    int GetExpediteCost(TimeSpan timeRemaining) const { return _expediteTariff.CostOf(timeRemaining); }
    /// Exactly this much time left is free, too.
    TimeSpan FreeExpediteTime() const { return _expediteTariff.freeTime; }

    /// Real money spent on this device.
    int totalCentsSpent() const;
    void SetTotalCentsSpent(int cents);

    void Initialize() override;

    DESCRIBE(CurrencyManager, (ObservableComponent), (goldAmount, gemsAmount, GemsToGold, DebugAddGold, DebugAddGems))

private:
    std::string StateModelName() const override { return "Currency"; }
    void DidUpdateState(const CurrencyState& old, const CurrencyState& now) override;
    void AddGold(std::int64_t amount);
    void AddGems(std::int64_t amount);

    float _gemsToGold = 0;
    ExpediteTariff _expediteTariff;
    bool _hasToldBalance = false;
};
