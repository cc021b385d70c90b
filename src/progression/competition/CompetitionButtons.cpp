// What the buttons in the lists of the competition's window do.

#include "devtools/DebugMenuScript.h"
#include "items/info/ItemHints.h"
#include "items/info/ObtainingAndUsageInfo.h"
#include "items/info/WayToItem.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "progression/competition/ActiveCompetitionIngredientInfo.h"
#include "progression/competition/ActiveCompetitionPrizeTierInfo.h"
#include "progression/competition/CreativeCookingManager.h"
#include "ui/SoundManager.h"
#include "ui/binding/PropertyRef.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GoAndThen.h"

using namespace CreativeCooking;

namespace
{
// The dish is read from the binding on each tap. Cooking, expediting and collecting dereference it
// directly, so the property must hold a dish when those buttons can be pressed.
class CompetitionDishAction : public Component
{
public:
    PropertyRef dishProperty;

    std::shared_ptr<ActiveCompetitionDishInfo> DishInfo() const
    {
        return dishProperty.GetValue<std::shared_ptr<ActiveCompetitionDishInfo>>();
    }

    void SelectDishForCooking()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        AppInterface::CreativeCookingManager->SelectDish(DishInfo());
        AppInterface::CreativeCookingManager->TryShowDishInfoPopup();
    }

    void CookDish()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        // The copied shared pointer keeps this dish alive until the question is answered, and a
        // yes cooks the dish that was tapped even if the binding has moved on by then.
        const auto cook = [dish = DishInfo()] { AppInterface::CreativeCookingManager->CookDish(*dish); };
        // A dish that takes exactly the time that is left still starts without a question: with 2
        // hours to go, a 2-hour dish cooks at once and a 3-hour dish asks first. Fast mode skips
        // the question because the manager finishes the dish right after starting it.
        if (DebugMenuScript::Says(&DebugMenuScript::IsFastMode) ||
            DishInfo()->TotalCookTime() <= AppInterface::CreativeCookingManager->CurrentTimeRemaining())
            return cook();
        AppInterface::UIManager->ShowQuestionWindow(
            "Time's Running Out",
            "The competition will end before this dish finishes cooking. You will have to expedite it to finish in "
            "time. Are you sure you want to start cooking?",
            cook, {});
    }

    /// For the button of a dish that isn't complete yet.
    void NameMissingPick()
    {
        // Stops at the first required category without a pick, so one tap names one gap, in the
        // order of the dish's categories. Optional categories are passed over, and if no required
        // pick is missing, no label appears.
        for (const auto& category : AppInterface::CreativeCookingManager->SelectedDishIngredientCategories())
            if (!category->Category->isOptional && !category->HasSelectedIngredient())
                return AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(
                    "Still to pick: {0}", StringExtensions::GetLocalizedString(category->Category->categoryName)));
    }

    void ExpediteDish()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        AppInterface::CreativeCookingManager->ExpediteDish(*DishInfo());
    }

    void CollectDishRewards()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        AppInterface::CreativeCookingManager->CollectDish(*DishInfo());
    }

    DESCRIBE(CompetitionDishAction, (Component),
             (dishProperty, SelectDishForCooking, CookDish, NameMissingPick, ExpediteDish, CollectDishRewards))
};
REGISTER_TYPE(CompetitionDishAction)

/// Opens a category; a second tap closes it.
class SelectIngredientCategoryAction : public Component
{
public:
    PropertyRef categoryProperty;

    void Activate()
    {
        SoundManager::Play(&SoundManager::MenuTap);
        const auto category = categoryProperty.GetValue<std::shared_ptr<ActiveCompetitionDishIngredientCategoryInfo>>();
        // Passing null clears the open category, which is how the second tap closes it.
        AppInterface::CreativeCookingManager->SelectCategory(category->IsSelectedCategory() ? nullptr : category);
    }

    DESCRIBE(SelectIngredientCategoryAction, (Component), (categoryProperty, Activate))
};
REGISTER_TYPE(SelectIngredientCategoryAction)

/// Picks an ingredient, or leads to one that the pantry lacks.
class SelectIngredientAction : public Component
{
public:
    PropertyRef ingredientProperty;

    void Activate()
    {
        const auto entry = ingredientProperty.GetValue<std::shared_ptr<ActiveCompetitionIngredientInfo>>();
        BaseItemScript& ingredient = *entry->Ingredient;
        if (entry->CanSelect())
        {
            SoundManager::Play(&SoundManager::MenuTap);
            return AppInterface::CreativeCookingManager->SelectIngredient(ingredient);
        }
        // Looks for the first recipe of this ingredient that an unlocked appliance has. Recipe
        // order counts before appliance order, and the first match ends the search with a
        // question. Without a match, or without obtaining info, control falls through to the hints
        // below.
        if (const ObtainingAndUsageInfo* info = ingredient.ObtainingUsage())
            for (const auto& recipe : info->GetCraftableFromRecipeInfos())
                for (ApplianceScript* appliance : AppInterface::RecipeUnlockManager->GetUnlockedAppliances())
                    if (appliance->HasRecipe(recipe))
                        return OfferToMake(ingredient, *appliance, recipe);
        // The collection is the last resort, opened when ShowAtHand reports that it had nothing to
        // show.
        if (!WayToItem::ShowAtHand(ingredient))
            ItemHints::ShowInCollection(ingredient, true);
    }

    DESCRIBE(SelectIngredientAction, (Component), (ingredientProperty, Activate))

private:
    static void OfferToMake(const BaseItemScript& ingredient, ApplianceScript& appliance,
                            const PryxParameters::RecipeInfo& recipe)
    {
        // The answer comes after this function has returned, so the recipe, which arrives by
        // reference, is copied, and the appliance is held as a Ref that is tested before use.
        const auto go = [appliance = Ref(&appliance), recipe]
        {
            // The dish is deselected on a yes even if the appliance has gone in the meantime; only
            // the walk to it depends on the Ref.
            AppInterface::CreativeCookingManager->DeselectDish();
            // The inner callback takes its own copies of the appliance and the recipe, so it
            // doesn't lean on the outer lambda while the walk is under way.
            if (appliance)
                GoAndThen(*appliance->BaseItem(), [=] { appliance->OpenMenuAndHighlightRecipe(recipe, false); });
        };
        const std::string name = StringExtensions::GetLocalizedString(ingredient.displayName);
        AppInterface::UIManager->ShowQuestionWindow(
            "Make Ingredient", StringExtensions::GetLocalizedString("You have no {0}, make some?", name), go, {});
    }
};
REGISTER_TYPE(SelectIngredientAction)

class ClaimCompetitionRewardAction : public Component
{
public:
    PropertyRef rewardProperty;

    void Activate()
    {
        SoundManager::Play(&SoundManager::Collect);
        const auto prize = rewardProperty.GetValue<std::shared_ptr<ActiveCompetitionPrizeTierRewardInfo>>();
        // Two things can be missing here: the bound prize, and the tier it points back to weakly.
        // In either case the tap plays its sound and claims nothing.
        if (const auto tier = prize ? prize->Tier() : nullptr)
            AppInterface::CreativeCookingManager->ClaimReward(tier->TierIndex);
    }

    DESCRIBE(ClaimCompetitionRewardAction, (Component), (rewardProperty, Activate))
};
REGISTER_TYPE(ClaimCompetitionRewardAction)
}
