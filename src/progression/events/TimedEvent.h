#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/JsonReader.h"
#include "engine/core/Sprite.h"
#include "store/StoreCost.h"

#include <glm/vec3.hpp>

class Consumable;
class EventProgression;
class NPCTrader;
class TapToClear;

namespace Purchasing
{
class ValuePackPresentation;
}

/// One event of the rotation: what earns points in it, and for how long. Its asset's name is a key in the game state.
class TimedEvent : public DataAsset
{
public:
    static constexpr int SecondsPerDay = 86400;

    /// Where points come from.
    enum class EventType
    {
        Debug,
        EnergyClear,
        CookItem,
        MergeItems
    };
    DESCRIBE_NESTED_ENUM(EventType, Debug, EnergyClear, CookItem, MergeItems)

    std::string displayName, instructionText;
    Sprite icon, instructionImage;
    float daysActive = 3, daysInactive = 1; // whole days: the action scripts know no others

    // Each is off at 0.
    float pointsPerItemRewardGold = 0; // of a served dish
    float pointsPerEnergyToClear = 0;
    float pointsPerMerge = 0; // for each result

    // A table in place of the raw points: up to each input, the award beside it.
    bool useTiers = false;
    std::vector<int> tierInputs, tiersAndPointValues;

    Ref<EventProgression> progression;
    Purchasing::StoreCost vipCost;
    std::vector<Ref<Purchasing::ValuePackPresentation>> valuePacks; // from cheap to dear

    // What the last and the first rival have at the end.
    int fakeScoreMultiplierMin = 0, fakeScoreMultiplierMax = 0;
    int fakeScoreMultiplierRound = 1;

    int ActiveDurationInSeconds() const;
    int TotalDurationInSeconds() const;
    int GetTierUnlocked(int points) const;
    int PointsFor(float rawPoints) const;
    /// The nearest level that has a pack.
    int ClampPackLevel(int level) const;
    /// As the action scripts want it.
    Json ToDict() const;

    /// While it listens, what the player does earns points.
    bool Listening() const { return _listening; }
    void SetListening(bool listening);

    DESCRIBE(TimedEvent, (DataAsset),
             (displayName, instructionText, icon, instructionImage, daysActive, daysInactive, pointsPerItemRewardGold,
              pointsPerEnergyToClear, pointsPerMerge, useTiers, tierInputs, tiersAndPointValues, progression, vipCost,
              valuePacks, fakeScoreMultiplierMin, fakeScoreMultiplierMax, fakeScoreMultiplierRound))

private:
    void OnTradeMade(NPCTrader& customer);
    void OnItemsMerged(BaseItemScript& merged, BaseItemScript& result, int count, const glm::vec3& position);
    void OnCleared(Consumable& obstacle);
    void OnSpentToClear(TapToClear& cloud);
    void GainPoints(float raw, const glm::vec3& position, const BaseItemScript* item, const std::string& desc,
                    EventType type);

    bool _listening = false;
};
