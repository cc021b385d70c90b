/*
 * Builds the merge chains of the compendium from the parameter table and tracks the player's
 * progress with each item. A gained item is unlocked once and, if it belongs to a chain, also
 * becomes claimable; storing an item marks it as collected. Changes go through named actions,
 * while queries read the state, with template names as keys.
 */
#include "progression/compendium/CompendiumManager.h"

#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "items/storage/StoredItemManager.h"
#include "params/IParameterManager.h"
#include "progression/compendium/CompendiumInfoExt.h"
#include "progression/economy/CurrencyManager.h"

/// Items are known by the names of their templates.
struct CompendiumState
{
    // Also holds items that are in no chain of the compendium.
    std::set<std::string> unlockedItemIDs;
    // Its being non-empty is what HasUnlockableItems reports.
    std::set<std::string> claimableItemIDs;
    std::set<std::string> collectedItemIDs;

    DESCRIBE(CompendiumState, (), (unlockedItemIDs, claimableItemIDs, collectedItemIDs))
};

REGISTER_TYPE(CompendiumState)
REGISTER_TYPE(CompendiumManager)

namespace
{
constexpr int firstDiscoveredItem = 9003; // every player knows it
}

void CompendiumManager::Initialize()
{
    // All three are rebuilt from the table, so a second call doesn't list the chains twice.
    MergeChainGroups.clear();
    _categories.clear();
    _allCompendiumItemIds.clear();
    // Each chain is guarded by itself, so that a bad record doesn't cost the others.
    for (const auto& chain : AppInterface::ParameterManager->GetParameters<PryxParameters::CompendiumInfo>())
        Guarded("The compendium lacks a chain", [&] { AddMergeChain(chain); });
    AppInterface::StoredItemManager->ItemAdded.Add(this, &CompendiumManager::ItemStored);
    // This comes after the chains are loaded, as GainedItem looks the item up among them to decide
    // whether it gets a reward.
    GainedItem(firstDiscoveredItem);
}

void CompendiumManager::AddMergeChain(const PryxParameters::CompendiumInfo& chain)
{
    // This may throw, so it runs before the containers are touched and a bad category leaves no
    // half-added chain.
    const CategoryTypes category = CompendiumInfoExt::GetCategoryEnum(chain);
    BaseItemScript* root = ItemFactory::GetPrefabBaseItemByName(chain.RootItem());
    if (!root)
        return;
    MergeChainGroups[category].push_back(chain);
    _categories[chain.Identifier()] = ChainFrom(root);
    for (const auto& item : ChainOf(chain))
        _allCompendiumItemIds.insert(item->uniqueId);
}

const MergeChain& CompendiumManager::ChainOf(const PryxParameters::CompendiumInfo& record) const
{
    // Throws std::out_of_range for a record whose chain was not added.
    return _categories.at(record.Identifier());
}

std::vector<MergeChain> CompendiumManager::ChainsOf(CategoryTypes category) const
{
    std::vector<MergeChain> chains;
    if (const auto group = MergeChainGroups.find(category); group != MergeChainGroups.end())
        for (const auto& record : group->second)
            chains.push_back(ChainOf(record));
    return chains;
}

const std::string& CompendiumManager::GetKeyFromItemId(int itemID)
{
    // The function returns a reference, so the empty result needs a string that outlives the call.
    static const std::string none;
    const BaseItemScript* item = ItemFactory::GetPrefabBaseItem(itemID);
    return item ? item->Name() : none;
}

void CompendiumManager::GainedItem(int itemID)
{
    const std::string& key = GetKeyFromItemId(itemID);
    // An unknown item or one already unlocked ends here, so the event below comes once per
    // discovery.
    if (key.empty() || InternalState().unlockedItemIDs.contains(key))
        return;
    DoAction("UnlockItemAction", {{"itemID", key}});
    if (IsItemInCompendium(itemID))
        DoAction("AddClaimableItemAction", {{"itemID", key}});
    ItemDiscovered.Raise(itemID);
}

void CompendiumManager::BulkGainedItems(const std::vector<int>& itemIDs)
{
    std::vector<std::string> unlocked, claimable;
    for (const int itemID : itemIDs)
    {
        const std::string& key = GetKeyFromItemId(itemID);
        // The state doesn't change until the actions after the loop, so repeats within the batch
        // are looked up in the local list. For ids 7, 7 and 9 with 9 already unlocked, only the
        // key of 7 is sent, once.
        const bool isKnown = key.empty() || InternalState().unlockedItemIDs.contains(key) ||
                             std::find(unlocked.begin(), unlocked.end(), key) != unlocked.end();
        if (isKnown)
            continue;
        unlocked.push_back(key);
        if (IsItemInCompendium(itemID))
            claimable.push_back(key);
    }
    if (!unlocked.empty())
        DoAction("BulkUnlockItemsAction", {{"itemIDs", unlocked}});
    if (!claimable.empty())
        DoAction("BulkAddClaimableItemsAction", {{"itemIDs", claimable}});
}

void CompendiumManager::ItemStored(int itemID, int)
{
    // The count doesn't matter: the first storing marks the item, later ones send no action.
    if (const std::string& key = GetKeyFromItemId(itemID); !key.empty() && !HasCollectedItem(itemID))
        DoAction("CollectItemAction", {{"itemID", key}});
}

void CompendiumManager::ClaimUnlockReward(int itemID)
{
    DoAction("ClaimItemRewardAction", {{"itemID", GetKeyFromItemId(itemID)}});
    ItemRewardClaimed.Raise(itemID);
}

bool CompendiumManager::IsItemUnlocked(int itemID) const
{
    return InternalState().unlockedItemIDs.contains(GetKeyFromItemId(itemID));
}

bool CompendiumManager::IsItemRewardClaimable(int itemID) const
{
    return InternalState().claimableItemIDs.contains(GetKeyFromItemId(itemID));
}

bool CompendiumManager::HasCollectedItem(int itemID) const
{
    return InternalState().collectedItemIDs.contains(GetKeyFromItemId(itemID));
}

bool CompendiumManager::HasUnlockableItems() const
{
    return !InternalState().claimableItemIDs.empty();
}

void CompendiumManager::DEBUG_ClaimAllUnlockedRewards()
{
    // The loop runs over the ids of the chains and not over the claimable set, which the claims
    // may change meanwhile.
    for (const int itemID : _allCompendiumItemIds)
        if (IsItemRewardClaimable(itemID))
        {
            ClaimUnlockReward(itemID);
            // ClaimUnlockReward pays nothing itself, so the gold is added here.
            AppInterface::CurrencyManager->CollectEarnedGold(
                ItemFactory::GetPrefabBaseItem(itemID)->dustGainedOnDiscovery);
        }
}
