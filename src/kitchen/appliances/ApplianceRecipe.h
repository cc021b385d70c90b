#pragma once

#include "engine/core/DateTime.h"
#include "items/model/ItemQuantity.h"
#include "params/records/RecipeInfo.h"
#include "ui/binding/ObservableObjectBase.h"

class ApplianceScript;

/// One recipe of one appliance, for bound views.
class ApplianceRecipe : public LazySubscribingObservableObject
{
public:
    ApplianceRecipe(PryxParameters::RecipeInfo recipe, ApplianceScript* appliance);

    const PryxParameters::RecipeInfo RecipeInfo;
    Ref<ApplianceScript> Appliance;

    std::string LocalizedName() const { return RecipeInfo.LocalizedName(); }
    std::string SignatureDishEffect() const { return RecipeInfo.LocalizedSignatureDishEffect(); }
    bool HasSignatureDishEffect() const; // by now
    bool IsSelected() const;

    TimeSpan CookTime() const;
    std::string CookTimeString() const;
    std::string BaseCookTimeString() const;

    bool IsPending() const;
    /// Whether its card shows it openly. That is also so while the appliance is too small for it; whether it may be
    /// cooked is for the RecipeUnlockManager to say.
    bool IsUnlocked() const;
    int RequiredLevel() const { return RecipeInfo.RequiredLevel(); }
    bool IsLevelLocked() const;

    std::vector<ItemQuantity> IngredientQuantities() const;
    ItemQuantity MainIngredientQuantity() const;
    bool HasIngredients() const;
    int TotalIngredientCount() const;
    ItemQuantity MainYieldQuantity() const;
    int TotalYieldCount() const;
    std::vector<Ref<BaseItemScript>> BonusItems() const;
    bool HasBonusItems() const { return RecipeInfo.BonusItemsLength() > 0; }

    DESCRIBE(ApplianceRecipe, (LazySubscribingObservableObject),
             (Appliance, LocalizedName, SignatureDishEffect, HasSignatureDishEffect, IsSelected, CookTime,
              CookTimeString, BaseCookTimeString, IsPending, IsUnlocked, RequiredLevel, IsLevelLocked,
              IngredientQuantities, MainIngredientQuantity, HasIngredients, TotalIngredientCount, MainYieldQuantity,
              TotalYieldCount, BonusItems, HasBonusItems))

private:
    void Subscribe() override;
    void Unsubscribe() override;

    float CookSpeed() const;
    bool IsApplianceBigEnough() const;

    Subscription _applianceNotices, _unlocks;
};
