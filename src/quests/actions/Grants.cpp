// What a step of the story gives.

#include "progression/chests/DailyLogInManager.h"
#include "progression/economy/CurrencyManager.h"
#include "progression/economy/EnergyManager.h"
#include "progression/economy/PlayerLevelManager.h"
#include "quests/actions/SpawnedEffect.h"

namespace
{
// Pays out each time Activate is called and stays afterwards, whereas GrantCurrency pays once, by
// itself, as its object goes.
class GiveCurrency : public Component
{
public:
    int coins = 0, exp = 0, energy = 0;

    void Activate()
    {
        AppInterface::CurrencyManager->GiveGold(coins);
        // Experience and energy are passed on only when positive; gold is handed over even when it
        // is 0.
        if (exp > 0)
            AppInterface::PlayerLevelManager->GainExp(exp);
        if (energy > 0)
            AppInterface::EnergyManager->AddEnergy(energy);
    }

    DESCRIBE(GiveCurrency, (Component), (coins, exp, energy, Activate))
};
REGISTER_TYPE(GiveCurrency)

class GrantCurrency : public SpawnedEffect
{
public:
    int goldToGrant = 0, energyToGrant = 0;

    DESCRIBE(GrantCurrency, (Component), (goldToGrant, energyToGrant))

private:
    // Runs from the base's OnDestroyed, and only if the object had started: one removed before its
    // first frame pays nothing.
    void TakeEffect() override
    {
        AppInterface::CurrencyManager->GiveGold(goldToGrant);
        if (energyToGrant > 0)
            AppInterface::EnergyManager->AddEnergy(energyToGrant);
    }
};
REGISTER_TYPE(GrantCurrency)

class FillDailyChest : public Component
{
public:
    // Nothing here remembers an earlier call, so each one asks the manager to fill again.
    void Activate() { AppInterface::DailyLogInManager->Fill(); }

    DESCRIBE(FillDailyChest, (Component), (Activate))
};
REGISTER_TYPE(FillDailyChest)

/// Makes up for a game that had to begin anew.
class ResetGameRewards : public Component
{
public:
    int gems = 0, gemsPerDollarSpent = 0;

    // The rate is authored as a whole number and widened to float for the call. The amount spent
    // isn't known here: only the rate is passed.
    void Activate() { AppInterface::CurrencyManager->RefundGems(gems, float(gemsPerDollarSpent)); }

    DESCRIBE(ResetGameRewards, (Component), (gems, gemsPerDollarSpent, Activate))
};
REGISTER_TYPE(ResetGameRewards)
}
