#pragma once

#include "progression/stats/StatModifier.h"
#include "store/StoreCost.h"
#include "ui/binding/ObservableAsset.h"
#include "ui/binding/ObservableObjectBase.h"

#include <memory>
#include <optional>
#include <vector>

namespace Stats
{
class MutableValueStat;
class ChainUpgradedModifier;

/// Sells levels. Each of its modifiers is active as many times as the level says.
class StatUpgradeChain final : public ObservableAsset
{
public:
    Ref<MutableValueStat> backingStat;             // the level, from 0
    std::vector<Purchasing::MultiStoreCost> costs; // of leaving each level
    std::vector<Ref<StatModifier>> upgradedModifiers;

    /// Its owners call it when they set up; from then on the modifiers follow the level.
    void Initialize();
    /// Raises the level. Nothing happens at the last one, or when the price can't be paid.
    void DoUpgrade(bool charge);

    int CurrentLevel() const;
    int DisplayedLevel() const { return CurrentLevel() + 1; }
    int DisplayedNextLevel() const { return CurrentLevel() + 2; }
    int MaxLevel() const { return int(costs.size()); }
    bool IsMaxLevel() const { return CurrentLevel() >= MaxLevel(); }
    std::optional<Purchasing::MultiStoreCost> CurrentCost() const;
    bool CanAffordUpgrade() const;
    const std::vector<std::shared_ptr<ChainUpgradedModifier>>& Modifiers() const { return _modifiers; }

    DESCRIBE(StatUpgradeChain, (ObservableAsset),
             (backingStat, costs, upgradedModifiers, CurrentLevel, DisplayedLevel, DisplayedNextLevel, MaxLevel,
              IsMaxLevel, CanAffordUpgrade, Modifiers, DoUpgrade))

private:
    void BackingStat_ValueChanged();

    bool _subscribed = false;
    std::vector<std::shared_ptr<ChainUpgradedModifier>> _modifiers;
};

/// What the next level of a chain changes, as a row shows it.
class ChainUpgradedModifier final : public ObservableObjectBase
{
public:
    ChainUpgradedModifier() = default;
    explicit ChainUpgradedModifier(StatModifier* modifier) : _modifier(modifier) {}

    std::string StatDescription() const;
    std::string CurrentValue() const;
    std::string NextValue() const;

    DESCRIBE(ChainUpgradedModifier, (ObservableObjectBase), (StatDescription, CurrentValue, NextValue))

private:
    Ref<StatModifier> _modifier;
};
}
