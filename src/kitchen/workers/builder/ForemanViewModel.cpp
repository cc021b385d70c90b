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
#include "kitchen/workers/builder/Foreman.h"
#include "world/FirstPlaced.h"

REGISTER_TYPE(ForemanTasks::Progress)
REGISTER_TYPE(ForemanViewModelApplianceInfo)
REGISTER_TYPE(ForemanViewModel)

BaseItemScript* ForemanViewModelApplianceInfo::Kind() const
{
    return Template->BaseItem();
}

void ForemanViewModel::Refresh()
{
    const OrderStatusInfo status = CurrentOrderStatusInfo();
    ApplianceScript* appliance = status.recipeInfo ? status.ApplianceInstanceObject() : nullptr;
    CurrentRecipe = appliance ? std::make_shared<ApplianceRecipe>(*status.recipeInfo, appliance) : nullptr;
    ListTrucks();
    AnySignatureDishCookable =
        std::ranges::any_of(AllAppliances, [](const auto& truck)
                            { return truck->Instance && truck->Instance->HasCookableSignatureDish(); });
}

void ForemanViewModel::ListTrucks()
{
    AllAppliances.clear();
    for (const auto& [id, kind] : ItemFactory::AllItemPrefabs())
        if (auto* appliance = kind->Find<ApplianceScript>(); appliance && appliance->isFoodTruck)
        {
            const auto& truck = AllAppliances.emplace_back(std::make_shared<ForemanViewModelApplianceInfo>());
            truck->Template = appliance;
            truck->Instance = FirstPlaced<ApplianceScript>(*kind, true);
        }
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
