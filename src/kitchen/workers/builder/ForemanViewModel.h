#pragma once

#include "kitchen/recipes/OrderStatusInfo.h"
#include "kitchen/workers/builder/ForemanTasks.h"
#include "ui/binding/ObservableObjectBase.h"

class ApplianceRecipe;
class ApplianceScript;
class BaseItemScript;

/// A kind of food truck, and the one that stands on this level, if any.
class ForemanViewModelApplianceInfo : public ObservableObjectBase
{
public:
    Ref<ApplianceScript> Template, Instance;

    BaseItemScript* Kind() const;
    bool IsPlaced() const { return bool(Instance); }

    DESCRIBE(ForemanViewModelApplianceInfo, (ObservableObjectBase), (Template, Instance, Kind, IsPlaced))
};

/// What the builder asks for, and where it is cooked. It tells of no changes: refresh it before it is shown.
class ForemanViewModel : public ObservableObjectBase
{
public:
    std::shared_ptr<ApplianceRecipe> CurrentRecipe;                            // the next step towards the meal
    std::vector<std::shared_ptr<ForemanViewModelApplianceInfo>> AllAppliances; // those that are here come first
    bool AnySignatureDishCookable = false;

    void Refresh();

    Repairable* CurrentRepairTarget() const;
    /// All 0 without a task.
    ForemanTasks::Progress CurrentGroupProgress() const;
    float CurrentGroupProgressValue() const;
    int CurrentGroupSize() const { return CurrentGroupProgress().groupSize; }
    OrderStatusInfo CurrentOrderStatusInfo() const;
    bool HasRequest() const;
    bool IsRecipeRequest() const { return CurrentRecipe != nullptr; }

    DESCRIBE(ForemanViewModel, (ObservableObjectBase),
             (CurrentRecipe, AllAppliances, AnySignatureDishCookable, CurrentRepairTarget, CurrentGroupProgress,
              CurrentGroupProgressValue, CurrentOrderStatusInfo, CurrentGroupSize, HasRequest, IsRecipeRequest))

private:
    void ListTrucks();
    bool NeedsMoreThanIsOnTheFire(const PryxParameters::RecipeInfo& recipe) const;
};
