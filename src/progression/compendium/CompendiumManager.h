#pragma once

#include "engine/core/Event.h"
#include "frame/IManager.h"
#include "ui/binding/ObservableComponent.h"

#include <string>
#include <vector>

class BaseItemScript;

/// Which items the player has discovered, which of them still hold a reward, and what was ever in the pantry.
class CompendiumManager : public ObservableComponent, public IManager
{
public:
    enum class CategoryTypes
    {
        Ingredients,
        Resources,
        Ribbons
    };
    DESCRIBE_NESTED_ENUM(CategoryTypes, Ingredients, Resources, Ribbons)

    // Both tell the item's id.
    Event<int> ItemDiscovered;
    Event<int> ItemRewardClaimed;

    /// Whoever puts an item before the player tells it here. Known items are no news.
    void GainedItem(int itemID);
    /// Many at once, without a word to anybody.
    void BulkGainedItems(const std::vector<int>& itemIDs);
    /// Notes the claim; the caller pays. Ask IsItemRewardClaimable first.
    void ClaimUnlockReward(int itemID);

    bool IsItemUnlocked(int itemID) const;
    bool IsItemRewardClaimable(int itemID) const;
    bool HasCollectedItem(int itemID) const;
    bool IsItemInCompendium(int itemID) const;
    bool HasUnlockableItems() const;

    void DEBUG_ClaimAllUnlockedRewards();

    void Initialize() override;

    DESCRIBE(CompendiumManager, (ObservableComponent), (HasUnlockableItems))
};
