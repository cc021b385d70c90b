#pragma once

#include "engine/core/DateTime.h"
#include "frame/IManager.h"
#include "ui/binding/ObservableComponent.h"

#include <vector>

/// The player's gold and gems. Whoever spends tests the balance first, in the same call.
class CurrencyManager : public ObservableComponent, public IManager
{
public:
    TimeSpan freeExpediteTime; // what takes less is finished for free

    int goldAmount() const;
    int gemsAmount() const;
    float GemsToGold() const { return _gemsToGold; }

    void CollectEarnedGold(int amount);
    void GiveGold(int amount);
    void SpendGold(int amount);
    void DebugAddGold(int amount);

    void CollectEarnedGems(int amount);
    void SpendGems(int amount);
    void PurchaseMergeBonus(int amount);
    void DebugAddGems(int amount);
    /// Gives gems back, and more for real money spent.
    void RefundGems(int gems, float gemsPerDollarSpent);

    /// The gems that it costs to finish a timer now.
    int GetExpediteCost(TimeSpan timeRemaining) const;

    /// Real money spent on this device.
    int totalCentsSpent() const;
    void SetTotalCentsSpent(int cents);

    void Initialize() override;

    DESCRIBE(CurrencyManager, (ObservableComponent), (goldAmount, gemsAmount, GemsToGold, DebugAddGold, DebugAddGems))

private:
    float _gemsToGold = 0;
};
