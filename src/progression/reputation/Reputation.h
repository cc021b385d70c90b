#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Event.h"
#include "engine/core/Sprite.h"

#include <map>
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

    Event<> ValueChanged; // from Initialize on

    void Initialize();
    /// Reputations of one name are the same.
    bool Equals(const Reputation* other) const { return other && other->Name() == Name(); }

    int MutableValue() const;
    void SetMutableValue(int value);

    /// None below the lowest threshold.
    StringData* GetReputationTitle(int reputationValue) const;
    StringData* GetCurrentReputationTitle() const { return GetReputationTitle(MutableValue()); }
    /// By the titles' texts.
    const std::map<std::string, int>& ReputationTitleToThresholds() const;

    DESCRIBE(Reputation, (DataAsset),
             (reputationStat, reputationTitles, reputationThresholds, iconSprite, minValue, maxValue, MutableValue,
              SetMutableValue))

private:
    void StatChanged() { ValueChanged.Raise(); }

    mutable std::map<std::string, int> _reputationTitleToThresholds;
};
