/*
 * Answers a press of a cook button that is bound to an appliance's recipe. Activate looks at the
 * ingredients first and at the permission to cook second, and ends in cooking, in the unlock
 * window or in a label that names the obstacle. ShowMissing opens a window for the first missing
 * ingredient and turns to Activate when nothing is missing. Both read the bound property at each
 * press.
 */
#include "kitchen/appliances/cards/CraftButtonAction.h"

#include "items/ItemWindows.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/KitchenWindows.h"
#include "kitchen/appliances/ApplianceRecipe.h"
#include "kitchen/appliances/ApplianceScript.h"
#include "kitchen/recipes/RecipeUnlockManager.h"
#include "ui/binding/StringExtensions.h"
#include "ui/menus/UIManager.h"
#include "world/GoAndThen.h"

REGISTER_TYPE(CraftButtonAction)

void CraftButtonAction::Activate()
{
    const auto recipe = applianceRecipeProperty.GetValue<std::shared_ptr<ApplianceRecipe>>();
    if (!recipe || !recipe->Appliance)
        return;
    // Stops at the first ingredient that falls short: with 5 needed and 2 stored, the label asks
    // for 3 more.
    for (const ItemQuantity& ingredient : recipe->IngredientQuantities())
        if (ingredient.Item && !ingredient.HasQuantity())
            return AppInterface::UIManager->SpawnFadingAlertLabel(StringExtensions::GetLocalizedString(
                "Need {0} more {1} to make this recipe.", ingredient.Count - ingredient.Item->StoredQuantity(),
                StringExtensions::GetLocalizedString(ingredient.Item->displayName)));
    // When the press only leads to the appliance, locks don't matter yet, so MayCook is passed
    // over.
    if (moveCameraToAppliance || recipe->Appliance->MayCook(recipe->RecipeInfo))
        DoCraftButtonAction(*recipe);
    else if (recipe->IsPending())
        ShowRecipeUnlockWindow();
    else
        AppInterface::UIManager->SpawnFadingAlertLabel(AppInterface::RecipeUnlockManager->LockText(recipe->RecipeInfo));
}

void CraftButtonAction::ShowMissing()
{
    const auto recipe = applianceRecipeProperty.GetValue<std::shared_ptr<ApplianceRecipe>>();
    if (!recipe)
        return;
    if (const auto missing = ApplianceScript::MissingIngredients(recipe->RecipeInfo); !missing.empty())
        ShowMissingItemWindow(*missing.front());
    else // it came while the window was open
        Activate();
}

void CraftButtonAction::DoCraftButtonAction(ApplianceRecipe& appRecipe)
{
    ApplianceScript& appliance = *appRecipe.Appliance;
    // Held by value, so the callback that runs after the camera's move doesn't depend on
    // appRecipe.
    const auto recipe = appRecipe.RecipeInfo;
    if (moveCameraToAppliance)
        return LookAtAndThen(*appliance.BaseItem(),
                             [&appliance, recipe] { appliance.OpenMenuAndHighlightRecipe(recipe, false); });

    AppInterface::UIManager->CloseAllNonOverlayWindows(); // first, or the cook's scene would lose its blocker
    appliance.TryToCraft(recipe);
}
