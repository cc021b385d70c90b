#pragma once

#include "engine/content/DataAsset.h"
#include "progression/stats/IStat.h"

#include <string>

namespace Stats
{
/// A number of the game that has a name. Its asset's name is its identity, also in the game state.
class Stat : public DataAsset, public IStat
{
public:
    static constexpr std::string_view Prefix = "STAT_"; // every stat's name begins with it

    std::string NameWithoutPrefix() const;
    int IntValue() const override;

    DESCRIBE(Stat, (DataAsset), (Value, IntValue))

protected:
    void InvokeValueChanged() const { _valueChanged.Raise(); }

private:
    friend class StatRef;

    Event<>* ValueChanged() override { return &_valueChanged; }

    Event<> _valueChanged;
};

class ConstantValueStat final : public Stat
{
public:
    float constantValue = 0;

    float Value() const override { return constantValue; }

    DESCRIBE(ConstantValueStat, (Stat), (constantValue))
};
}
