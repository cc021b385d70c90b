/*
 * Runs a series of paid upgrades whose level is the value of a backing stat. Initialize brings the
 * modifiers to the current level and subscribes to the stat. DoUpgrade takes payment and raises
 * the stat, whose change event then updates the modifiers and tells bound views to read again.
 */
#include "progression/stats/StatUpgradeChain.h"

#include "engine/core/Types.h"
#include "items/model/BaseItemScript.h"
#include "progression/stats/ModifierStackStat.h"
#include "progression/stats/MutableValueStat.h"

REGISTER_TYPE(Stats::StatUpgradeChain)
REGISTER_TYPE(Stats::ChainUpgradedModifier)

using namespace Stats;

void StatUpgradeChain::Initialize()
{
    BackingStat_ValueChanged();
    // Calling Initialize again only refreshes; a second subscription or second set of wrappers is
    // avoided.
    if (std::exchange(_subscribed, true))
        return;
    if (backingStat)
        backingStat->AddValueChanged(this, &StatUpgradeChain::BackingStat_ValueChanged);
    for (const auto& modifier : upgradedModifiers)
        _modifiers.push_back(std::make_shared<ChainUpgradedModifier>(modifier));
}

void StatUpgradeChain::BackingStat_ValueChanged()
{
    if (!backingStat)
        return;
    // The counts must be set before the notices below, because CurrentValue and NextValue are
    // worked out from them.
    for (const auto& modifier : upgradedModifiers)
        modifier->SetActiveCount(CurrentLevel());
    RaisePropertiesChanged(
        {"CurrentLevel", "DisplayedLevel", "DisplayedNextLevel", "CurrentCost", "CanAffordUpgrade", "IsMaxLevel"});
    for (const auto& modifier : _modifiers)
        modifier->RaisePropertiesChanged({"CurrentValue", "NextValue"});
}

int StatUpgradeChain::CurrentLevel() const
{
    return backingStat ? backingStat->MutableValue() : 0;
}

std::optional<Purchasing::MultiStoreCost> StatUpgradeChain::CurrentCost() const
{
    // Costs are indexed by the level already reached, so going from level 0 to 1 takes the first
    // entry.
    return IsMaxLevel() ? std::nullopt : std::optional(costs.at(std::size_t(CurrentLevel())));
}

bool StatUpgradeChain::CanAffordUpgrade() const
{
    return !IsMaxLevel() && CurrentCost()->CanAfford();
}

void StatUpgradeChain::DoUpgrade(bool charge)
{
    if (IsMaxLevel() || (charge && !CanAffordUpgrade()))
        return;
    if (charge)
    {
        // Payment and log come before the level rises, since CurrentCost() and DisplayedLevel()
        // both follow the stat.
        CurrentCost()->SubtractCurrency();
        CurrentCost()->LogSpent("StatUpgradeChain", fmt::format("{} lvl {}", Name(), DisplayedLevel()));
    }
    backingStat->SetMutableValue(CurrentLevel() + 1);
}

std::string ChainUpgradedModifier::StatDescription() const
{
    return _modifier->Owner ? _modifier->Owner->displayName : std::string();
}

std::string ChainUpgradedModifier::CurrentValue() const
{
    return _modifier->ModifierStringWithoutDescription(_modifier->ActiveCount());
}

std::string ChainUpgradedModifier::NextValue() const
{
    return _modifier->ModifierStringWithoutDescription(_modifier->ActiveCount() + 1);
}
