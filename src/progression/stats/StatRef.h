#pragma once

#include "engine/core/JsonReader.h"
#include "progression/stats/IStat.h"

namespace Stats
{
class Stat;

/// The type of every tunable field: a constant or a stat. Content writes 80 or "@Stats/STAT_MaxEnergy".
class StatRef final : public IStat
{
public:
    float constValue = 0;
    Ref<Stat> statValue; // wins over the constant

    static StatRef WithConst(float value);
    static StatRef Zero() { return WithConst(0); }
    static StatRef One() { return WithConst(1); }

    float Value() const override;
    int IntValue() const override;

    void Read(const Json& json, JsonReader& reader);
    void Write(Json& json) const;

private:
    Event<>* ValueChanged() override;
};
}
