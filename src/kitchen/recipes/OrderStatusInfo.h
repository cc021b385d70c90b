#pragma once

#include "engine/core/Described.h"
#include "engine/core/Ref.h"
#include "params/records/RecipeInfo.h"

#include <optional>
#include <string>

class ApplianceScript;

/// How far a wanted dish is from the table: the higher, the nearer. A status is one of these, a mask several.
enum class OrderStatus : std::int32_t
{
    NoRecipe = 1,
    MissingAppliance = 2,
    MissingIngredient = 4,         // and none of those can be cooked now
    CookMissingIngredient = 8,     // one of them can
    CookingMissingIngredient = 16, // one of them is on the fire
    ApplianceInOtherLevel = 32,
    AllAppliancesBusy = 64,
    ReadyToCook = 128,
    Cooking = 256,
    FinishedCooking = 512,
    ReadyToServe = 1024,
    Served = 2048,

    NotReadyToServe = ReadyToServe - 1,
    HasIngredients = ApplianceInOtherLevel | AllAppliancesBusy | ReadyToCook,
    All = -1
};
DESCRIBE_ENUM(OrderStatus, NoRecipe, MissingAppliance, MissingIngredient, CookMissingIngredient,
              CookingMissingIngredient, ApplianceInOtherLevel, AllAppliancesBusy, ReadyToCook, Cooking, FinishedCooking,
              ReadyToServe, Served)

constexpr OrderStatus operator|(OrderStatus a, OrderStatus b)
{
    return OrderStatus(std::int32_t(a) | std::int32_t(b));
}

/// A status, and where the player has to go next. While an ingredient has to be cooked first, recipe and appliance are
/// the ingredient's.
struct OrderStatusInfo
{
    OrderStatus status = OrderStatus::NoRecipe;
    std::optional<PryxParameters::RecipeInfo> recipeInfo = {};
    Ref<ApplianceScript> applianceTemplate = {};
    std::int64_t applianceInstance = -1;
    std::string applianceLevel = {}; // the identifier of the level where it stands

    bool IsAnyOf(OrderStatus mask) const { return (std::int32_t(status) & std::int32_t(mask)) != 0; }
    /// None unless it stands on the player's level.
    ApplianceScript* ApplianceInstanceObject() const;

    /// Shows the appliance and, when it is free, the recipe in its menu; or the way to its level.
    static void GoToAppliance(const OrderStatusInfo& status, bool showArrow);

    DESCRIBE(OrderStatusInfo, (),
             (status, applianceTemplate, applianceInstance, applianceLevel, ApplianceInstanceObject))
};
