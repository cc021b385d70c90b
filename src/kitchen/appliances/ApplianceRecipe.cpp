#include "kitchen/appliances/ApplianceRecipe.h"

#include "frame/util/StringUtils.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/economy/PlayerLevelManager.h"

REGISTER_TYPE(ApplianceRecipe)

namespace
{
int CountAll(const RecipeInfoExt::NamedQuantities& entries)
{
    int total = 0;
    for (const auto& [name, count] : entries)
        total += count;
    return total;
}
}

ApplianceRecipe::ApplianceRecipe(PryxParameters::RecipeInfo recipe, ApplianceScript* appliance)
    : RecipeInfo(std::move(recipe)), Appliance(appliance)
{
}

bool ApplianceRecipe::HasSignatureDishEffect() const
{
    return Appliance && Appliance->HasBonusOf(*MainYieldQuantity().Item);
}

bool ApplianceRecipe::IsSelected() const
{
    return Appliance &&
           (Appliance->SelectedRecipe().get() == this || Appliance->SelectedSignatureRecipe().get() == this);
}

// ---- Time

float ApplianceRecipe::CookSpeed() const
{
    return Appliance ? Appliance->cookSpeed.Value() : 1;
}

TimeSpan ApplianceRecipe::CookTime() const
{
    return RecipeInfoExt::CookTimeSpan(RecipeInfo, CookSpeed());
}

std::string ApplianceRecipe::CookTimeString() const
{
    return StringUtils::ToHMSString(RecipeInfoExt::ShownCookTime(RecipeInfo, CookSpeed()));
}

std::string ApplianceRecipe::BaseCookTimeString() const
{
    return StringUtils::ToHMSString(RecipeInfoExt::BaseCookTimeSpan(RecipeInfo));
}

// ---- Locks

bool ApplianceRecipe::IsPending() const
{
    return AppInterface::RecipeUnlockManager->IsPending(RecipeInfo);
}

bool ApplianceRecipe::IsApplianceBigEnough() const
{
    return !Appliance || Appliance->ApplianceLevel() >= RecipeInfo.RequiredApplianceLevel();
}

bool ApplianceRecipe::IsUnlocked() const
{
    if (!AppInterface::RecipeUnlockManager->IsUnlocked(RecipeInfo) && IsApplianceBigEnough())
        return false;
    if (!RecipeInfoExt::IsSignatureDish(RecipeInfo))
        return true;
    const auto ingredients = IngredientQuantities();
    return std::all_of(ingredients.begin(), ingredients.end(),
                       [](const ItemQuantity& entry) { return entry.Item && entry.Item->IsDiscovered(); });
}

bool ApplianceRecipe::IsLevelLocked() const
{
    return AppInterface::PlayerLevelManager->CurrentLevel() < RequiredLevel();
}

void ApplianceRecipe::Subscribe()
{
    if (Appliance)
        _applianceNotices = Appliance->AddPropertyChanged(
            [this](IObservable&, const PropertyChangedEventArgs& change)
            {
                if (!change.MatchesProperty("ApplianceLevel") || !IsApplianceBigEnough())
                    return;
                RaisePropertyChanged("IsUnlocked");
                RaisePropertyChanged("IsPending");
            });
    _unlocks = AppInterface::RecipeUnlockManager->RecipeUnlocked.Add(
        [this](const PryxParameters::RecipeInfo& unlocked)
        {
            if (unlocked.Identifier() == RecipeInfo.Identifier())
                RaisePropertyChanged("IsUnlocked");
        });
}

void ApplianceRecipe::Unsubscribe()
{
    _applianceNotices.End();
    _unlocks.End();
}

// ---- What goes in and what comes out

std::vector<ItemQuantity> ApplianceRecipe::IngredientQuantities() const
{
    return RecipeInfoExt::IngredientQuantities(RecipeInfo);
}

ItemQuantity ApplianceRecipe::MainIngredientQuantity() const
{
    const auto ingredients = IngredientQuantities();
    return ingredients.empty() ? ItemQuantity() : ingredients.front();
}

bool ApplianceRecipe::HasIngredients() const
{
    return RecipeInfoExt::HasIngredients(RecipeInfo);
}

int ApplianceRecipe::TotalIngredientCount() const
{
    return CountAll(RecipeInfoExt::Ingredients(RecipeInfo));
}

ItemQuantity ApplianceRecipe::MainYieldQuantity() const
{
    return RecipeInfoExt::MainYieldQuantity(RecipeInfo);
}

int ApplianceRecipe::TotalYieldCount() const
{
    return CountAll(RecipeInfoExt::Yields(RecipeInfo));
}

std::vector<Ref<BaseItemScript>> ApplianceRecipe::BonusItems() const
{
    return RecipeInfoExt::BonusItems(RecipeInfo);
}
