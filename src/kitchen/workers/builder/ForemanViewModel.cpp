/*
 * Gathers what the builder's window shows: the current repair, the dish it asks for, an appliance
 * to cook it on and the list of food trucks. Refresh fills the three public fields, and they keep
 * their values until it is called again. The other getters ask the Foreman anew each time, so they
 * can be ahead of the fields.
 */
#include "kitchen/workers/builder/ForemanViewModel.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "frame/levels/SceneManifest.h"
#include "items/kinds/Repairable.h"
#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/OrderStatusManager.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "kitchen/workers/builder/Foreman.h"
#include "world/FirstPlaced.h"

REGISTER_TYPE(ForemanTasks::Progress)
REGISTER_TYPE(ForemanViewModelApplianceInfo)
REGISTER_TYPE(ForemanViewModel)

BaseItemScript* ForemanViewModelApplianceInfo::Kind() const
{
    return Template->BaseItem();
}

namespace
{
// Only unlocked appliances are considered, both for finding an idle one and for counting what is
// cooking.
std::vector<ApplianceScript*> AppliancesFor(const PryxParameters::RecipeInfo& recipe)
{
    std::vector<ApplianceScript*> appliances = AppInterface::RecipeUnlockManager->GetUnlockedAppliances();
    std::erase_if(appliances, [&](const ApplianceScript* any) { return !any->HasRecipe(recipe); });
    return appliances;
}

ApplianceScript* IdleApplianceFor(const PryxParameters::RecipeInfo& recipe)
{
    const auto appliances = AppliancesFor(recipe);
    const auto idle = std::ranges::find(appliances, false, &ApplianceScript::IsCooking);
    return idle == appliances.end() ? nullptr : *idle;
}
}

// Each appliance that cooks the recipe counts as one dish. With 5 needed, 3 stored and 1 cooking,
// 4 < 5 asks for another; with 2 cooking, 5 < 5 does not. The target and its required item must
// exist, for neither is checked here.
bool ForemanViewModel::NeedsMoreThanIsOnTheFire(const PryxParameters::RecipeInfo& recipe) const
{
    const auto cooksIt = [&](const ApplianceScript* any)
    { return any->IsCooking() && any->CookingRecipeInfo()->Identifier() == recipe.Identifier(); };
    const Repairable& target = *CurrentRepairTarget();
    return target.ActualRequiredItem()->StoredQuantity() + std::ranges::count_if(AppliancesFor(recipe), cooksIt) <
           target.ActualRequiredItemCount();
}

void ForemanViewModel::Refresh()
{
    const OrderStatusInfo status = CurrentOrderStatusInfo();
    ApplianceScript* appliance = status.recipeInfo ? status.ApplianceInstanceObject() : nullptr;
    // While a dish is cooking, the status names the appliance that is busy with it. If that will
    // not be enough, an idle one is offered instead; if none is idle, the busy one stays.
    if (status.status == OrderStatus::Cooking && NeedsMoreThanIsOnTheFire(*status.recipeInfo))
        if (ApplianceScript* idle = IdleApplianceFor(*status.recipeInfo))
            appliance = idle;
    // Null here is what makes IsRecipeRequest false.
    CurrentRecipe = appliance ? std::make_shared<ApplianceRecipe>(*status.recipeInfo, appliance) : nullptr;
    ListTrucks();
    AnySignatureDishCookable =
        std::ranges::any_of(AllAppliances, [](const auto& truck)
                            { return truck->Instance && truck->Instance->HasCookableSignatureDish(); });
}

void ForemanViewModel::ListTrucks()
{
    AllAppliances.clear();
    // This goes over the kinds, not the placed items, so trucks that the player does not have here
    // are listed too, with an empty Instance.
    for (const auto& [id, kind] : ItemFactory::AllItemPrefabs())
        if (auto* appliance = kind->Find<ApplianceScript>(); appliance && appliance->isFoodTruck)
        {
            const auto& truck = AllAppliances.emplace_back(std::make_shared<ForemanViewModelApplianceInfo>());
            truck->Template = appliance;
            truck->Instance = FirstPlaced<ApplianceScript>(*kind, true);
        }
    // False sorts before true: a placed truck with index 5 gives (false, 5) and precedes an absent
    // one with (true, 0). A truck without an expedition counts as index 0, and equal trucks keep
    // the order of the prefabs.
    std::ranges::stable_sort(AllAppliances, {},
                             [](const auto& truck)
                             {
                                 const SceneManifestEntry* level = truck->Template->foundInExpedition;
                                 return std::pair(!truck->IsPlaced(), level ? level->unlockIndex : 0);
                             });
}

Repairable* ForemanViewModel::CurrentRepairTarget() const
{
    return Foreman::Instance() ? Foreman::Instance()->NextItemToRepair() : nullptr;
}

ForemanTasks::Progress ForemanViewModel::CurrentGroupProgress() const
{
    return Foreman::GetTaskProgress(CurrentRepairTarget()).value_or(ForemanTasks::Progress());
}

float ForemanViewModel::CurrentGroupProgressValue() const
{
    const auto [position, groupSize] = CurrentGroupProgress();
    // Counts the tasks before this one: the third of 4 gives 0.5 and the last 0.75, so a group
    // never shows as full while one of its tasks is current. The test also avoids a division by
    // zero when there is no task.
    return groupSize > 0 ? float(position - 1) / float(groupSize) : 0;
}

OrderStatusInfo ForemanViewModel::CurrentOrderStatusInfo() const
{
    const Repairable* target = CurrentRepairTarget();
    if (!target || !target->ActualRequiredItem())
        return {.status = {}, .applianceInstance = 0};
    return AppInterface::OrderStatusManager->GetOrderStatus(*target->ActualRequiredItem(),
                                                            target->ActualRequiredItemCount());
}

bool ForemanViewModel::HasRequest() const
{
    const Repairable* target = CurrentRepairTarget();
    return target && target->BaseItem()->Level && !target->BaseItem()->IsItemShaded() && target->ActualRequiredItem();
}
