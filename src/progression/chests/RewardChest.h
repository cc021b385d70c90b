#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Sprite.h"

#include <vector>

class BaseItemScript;

/// What a kind of chest holds: some things for sure, and some by lot.
class RewardChest final : public DataAsset
{
public:
    std::string displayName;
    Ref<BaseItemScript> resultItem;
    Sprite icon;
    bool isNullChest = false;
    int unlockSeconds = 0;
    std::vector<Ref<BaseItemScript>> requiredItems;
    int numRandomItems = 0;
    std::vector<Ref<BaseItemScript>> possibleRandomItems;
    std::vector<int> randomItemWeights; // beside them

    /// The same item may come more than once. Empty when nothing has a weight.
    std::vector<int> PickRandomItemIds() const;

    DESCRIBE(RewardChest, (DataAsset),
             (displayName, resultItem, icon, isNullChest, unlockSeconds, requiredItems, numRandomItems,
              possibleRandomItems, randomItemWeights))

private:
    void OnLoaded() override
    {
        RequirePairs("possibleRandomItems", possibleRandomItems, "randomItemWeights", randomItemWeights);
    }
};
