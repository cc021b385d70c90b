#pragma once

#include "items/model/ItemComponent.h"

#include <string>
#include <vector>

class Repairable;

namespace PryxParameters
{
class RecipeInfo;
}

/// Where a kind of item comes from and what it is good for. Each template has one; the factory fills them all when it
/// reads the registry.
class ObtainingAndUsageInfo : public ItemComponent
{
public:
    using Items = std::vector<Ref<BaseItemScript>>; // templates

    std::vector<std::string> additionalObtainingText;

    Items MergeableFrom;
    Ref<BaseItemScript> MergeableTo;
    Items HarvestableFrom;
    Ref<BaseItemScript> HarvestableTo;
    Items CollectableFrom, CollectableTo;
    Items RepairWithThis, RepairableFrom;
    Ref<BaseItemScript> RepairableWith, RepairableTo;

    /// The roots from which it can be merged up, and every chain from a root to this item.
    const Items& BaseMergeItems() const { return _baseMergeItems; }
    const std::vector<Items>& MergeFromChains() const { return _mergeFromChains; }

    // Found anew with each call. A recipe that names the item twice is there twice.
    std::vector<PryxParameters::RecipeInfo> GetCraftableFromRecipeInfos() const;
    std::vector<PryxParameters::RecipeInfo> GetCraftableToRecipeInfos() const;

    void Clear();
    /// What its own template says: what it merges into, grows and drops.
    void FindDirectRelations();
    /// A placeholder stands for this item, too.
    void AlsoObtainedLike(const ObtainingAndUsageInfo& placeholder);
    void UpdateMergeChains();

    DESCRIBE(ObtainingAndUsageInfo, (ItemComponent), (additionalObtainingText))

private:
    void FindRepairRelations(const Repairable& repairable);

    Items _baseMergeItems;
    std::vector<Items> _mergeFromChains;
    bool _mergeChainsUpdated = false;
};
