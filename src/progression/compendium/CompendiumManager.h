#pragma once

#include "backend/services/state/AutomaticQSPersistedManager.h"
#include "engine/core/Event.h"
#include "params/records/CompendiumInfo.h"
#include "progression/compendium/MergeChain.h"

#include <map>
#include <string>
#include <unordered_set>
#include <vector>

struct CompendiumState;

/// Which items the player has discovered, which of them still hold a reward, and what was ever in the pantry.
class CompendiumManager : public AutomaticQSPersistedManager<CompendiumState>
{
public:
    enum class CategoryTypes
    {
        Ingredients,
        Resources,
        Ribbons
    };
    DESCRIBE_NESTED_ENUM(CategoryTypes, Ingredients, Resources, Ribbons)

    /// The merge chains that the compendium shows, in the order of their table.
    std::map<CategoryTypes, std::vector<PryxParameters::CompendiumInfo>> MergeChainGroups;

    // Both tell the item's id.
    Event<int> ItemDiscovered;
    Event<int> ItemRewardClaimed;

    /// Of a record of MergeChainGroups; never empty.
    const MergeChain& ChainOf(const PryxParameters::CompendiumInfo& record) const;
    std::vector<MergeChain> ChainsOf(CategoryTypes category) const;

    /// Whoever puts an item before the player tells it here. Known items are no news.
    void GainedItem(int itemID);
    /// Many at once, without a word to anybody.
    void BulkGainedItems(const std::vector<int>& itemIDs);
    /// Notes the claim; the caller pays. Ask IsItemRewardClaimable first.
    void ClaimUnlockReward(int itemID);

    bool IsItemUnlocked(int itemID) const;
    bool IsItemRewardClaimable(int itemID) const;
    bool HasCollectedItem(int itemID) const;
    bool IsItemInCompendium(int itemID) const { return _allCompendiumItemIds.contains(itemID); }
    bool HasUnlockableItems() const;

    void DEBUG_ClaimAllUnlockedRewards();

    void Initialize() override;

    DESCRIBE(CompendiumManager, (ObservableComponent), (HasUnlockableItems))

private:
    std::string StateModelName() const override { return "Compendium"; }
    void AddMergeChain(const PryxParameters::CompendiumInfo& chain);
    void ItemStored(int itemID, int count);
    /// Empty for an item that this version doesn't know.
    static const std::string& GetKeyFromItemId(int itemID);

    std::map<std::string, MergeChain> _categories; // by the records' identifiers
    std::unordered_set<int> _allCompendiumItemIds;
};
