/*
 * Links the item templates into a graph of merging, harvesting, collecting and repairing.
 * FindDirectRelations sets an item's own links and also enters the item in the lists of its
 * targets, so all infos must be cleared before the first of them runs it. UpdateMergeChains builds
 * on finished MergeableFrom lists, so it has to follow that pass and any AlsoObtainedLike. Recipes
 * are not kept in the graph but searched for on demand.
 */
#include "items/info/ObtainingAndUsageInfo.h"

#include "engine/core/EnumName.h"
#include "engine/core/Types.h"
#include "frame/AppInterface.h"
#include "items/kinds/Consumable.h"
#include "items/kinds/Harvestable.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "params/IParameterManager.h"

REGISTER_TYPE(ObtainingAndUsageInfo)

namespace
{
ObtainingAndUsageInfo* InfoOf(const BaseItemScript* item)
{
    return item ? item->Find<ObtainingAndUsageInfo>() : nullptr;
}

template<class T>
void Append(std::vector<T>& list, const std::vector<T>& more)
{
    list.insert(list.end(), more.begin(), more.end());
}
}

// ---- Recipes

namespace
{
using PryxParameters::RecipeInfo;

std::vector<RecipeInfo> RecipesWith(const BaseItemScript& item,
                                    std::vector<ItemQuantity> (*part)(const RecipeInfo& recipe))
{
    // Goes through all recipes and compares names rather than pointers, so an entry may be another
    // object than `item`. `part` decides whether yields or ingredients are searched.
    std::vector<RecipeInfo> recipes;
    for (const RecipeInfo& recipe : AppInterface::ParameterManager->GetParameters<RecipeInfo>())
        for (const ItemQuantity& entry : part(recipe))
            if (entry.Item && entry.Item->Name() == item.Name())
                recipes.push_back(recipe);
    return recipes;
}
}

std::vector<RecipeInfo> ObtainingAndUsageInfo::GetCraftableFromRecipeInfos() const
{
    return RecipesWith(*BaseItem(), &RecipeInfoExt::BaseItemYields);
}

std::vector<RecipeInfo> ObtainingAndUsageInfo::GetCraftableToRecipeInfos() const
{
    return RecipesWith(*BaseItem(), &RecipeInfoExt::BaseItemIngredients);
}

// ---- The graph

void ObtainingAndUsageInfo::Clear()
{
    for (Items* items : {&MergeableFrom, &HarvestableFrom, &CollectableFrom, &CollectableTo, &RepairWithThis,
                         &RepairableFrom, &_baseMergeItems})
        items->clear();
    MergeableTo = HarvestableTo = RepairableWith = RepairableTo = nullptr;
    _mergeFromChains.clear();
    // If the flag stayed set, UpdateMergeChains would return at once and the chains would remain
    // empty.
    _mergeChainsUpdated = false;
}

void ObtainingAndUsageInfo::FindDirectRelations()
{
    BaseItemScript* item = BaseItem();
    MergeableTo = item->nextMergeItem;
    // The back link goes into the neighbour's info: if A merges into B, A's call enters A in B's
    // MergeableFrom. A target that is null or has no info is passed over.
    if (auto* next = InfoOf(MergeableTo))
        next->MergeableFrom.emplace_back(item);

    if (const auto* harvestable = Find<Harvestable>())
        HarvestableTo = harvestable->tapItemProduction;
    if (auto* product = InfoOf(HarvestableTo))
        product->HarvestableFrom.emplace_back(item);

    // A drop counts once however often it is listed, which keeps both directions in step: A, A, B
    // gives two entries here and one in each of A and B.
    if (const auto* consumable = Find<Consumable>(); consumable && consumable->showInObtaining)
        for (const Ref<BaseItemScript>& drop : consumable->itemsOnConsume)
            if (auto* info = InfoOf(drop);
                info && std::find(CollectableTo.begin(), CollectableTo.end(), drop) == CollectableTo.end())
            {
                CollectableTo.push_back(drop);
                info->CollectableFrom.emplace_back(item);
            }
    if (const auto* repairable = Find<Repairable>())
        FindRepairRelations(*repairable);
}

void ObtainingAndUsageInfo::FindRepairRelations(const Repairable& repairable)
{
    // Only a repair that takes an item enters the graph. One paid in currency leaves RepairableTo
    // null as well.
    RepairableWith = repairable.ActualRequiredItem();
    if (auto* required = InfoOf(RepairableWith))
    {
        required->RepairWithThis.emplace_back(BaseItem());
        RepairableTo = repairable.repairedItem;
        if (auto* repaired = InfoOf(RepairableTo))
            repaired->RepairableFrom.emplace_back(BaseItem());
        return;
    }
    const Purchasing::StoreCost& cost = repairable.repairCost;
    // No usable required item was found. For a cost in items that is a mistake in the data, while
    // a currency cost is fine and passes silently.
    if (cost.costType == Purchasing::CostType::Items)
    {
        Log::Mistake("Repairable {} has missing required item", Name());
        if (cost.currencyCost <= 0)
            Log::Mistake("Repairable {0} has invalid count {1}", Name(), cost.currencyCost);
    }
    else if (!repairable.HasCurrencyCost())
        Log::Mistake("Repairable {0} has unsupported repair cost {1}", Name(), EnumName(cost.costType));
}

void ObtainingAndUsageInfo::AlsoObtainedLike(const ObtainingAndUsageInfo& placeholder)
{
    // Only the incoming lists are taken over, and without a check for duplicates, so the same
    // placeholder must not be added twice.
    Append(MergeableFrom, placeholder.MergeableFrom);
    Append(CollectableFrom, placeholder.CollectableFrom);
    Append(RepairableFrom, placeholder.RepairableFrom);
    Append(HarvestableFrom, placeholder.HarvestableFrom);
}

void ObtainingAndUsageInfo::UpdateMergeChains()
{
    if (std::exchange(_mergeChainsUpdated, true)) // also ends a loop
        return;
    // The sources go first, because the loop below copies their roots and chains. Each has an
    // info, since it was that info which entered it here.
    for (const Ref<BaseItemScript>& from : MergeableFrom)
        InfoOf(from)->UpdateMergeChains();
    for (const Ref<BaseItemScript>& from : MergeableFrom)
    {
        const ObtainingAndUsageInfo& info = *InfoOf(from);
        // A source that nothing merges into is a root and starts a chain of its own; any other
        // passes on the chains it has. If A merges into B and B into C, B gets the chain A, B and
        // C gets A, B, C, both with the root A.
        const bool isRoot = info.MergeableFrom.empty();
        Append(_baseMergeItems, isRoot ? Items{from} : info._baseMergeItems);
        for (Items chain : isRoot ? std::vector<Items>{{from}} : info._mergeFromChains)
        {
            // The chain is a copy, so the source's own stays as it is.
            chain.emplace_back(BaseItem());
            _mergeFromChains.push_back(std::move(chain));
        }
    }
}
