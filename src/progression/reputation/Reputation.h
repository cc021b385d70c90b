#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Sprite.h"

#include <optional>
#include <string>
#include <vector>

namespace Stats
{
class MutableValueStat;
}

/// A title that a reputation earns. Titles are compared as assets.
class StringData final : public DataAsset
{
public:
    std::string data; // a text key

    DESCRIBE(StringData, (DataAsset), (data))
};

/// What a group of people thinks of the player: a number that earns titles on its way up.
class Reputation final : public DataAsset
{
public:
    Ref<Stats::MutableValueStat> reputationStat;
    std::vector<Ref<StringData>> reputationTitles; // each is earned at the threshold beside it, lowest first
    std::vector<int> reputationThresholds;
    ::Sprite iconSprite;
    int minValue = 0;
    int maxValue = 0;

    int MutableValue() const;
    void SetMutableValue(int value);

    /// None below the lowest threshold.
    StringData* GetReputationTitle(int reputationValue) const;
    StringData* GetCurrentReputationTitle() const { return GetReputationTitle(MutableValue()); }
    /// None when this reputation has no such title.
    std::optional<int> ThresholdOf(const StringData& title) const;

    DESCRIBE(Reputation, (DataAsset),
             (reputationStat, reputationTitles, reputationThresholds, iconSprite, minValue, maxValue, MutableValue,
              SetMutableValue))
};
