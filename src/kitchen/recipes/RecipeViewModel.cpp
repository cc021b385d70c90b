/*
 * Answers the two questions that need outside help, the unlock state from the manager and the
 * yield from RecipeInfoExt, afresh at each call.
 */
#include "kitchen/recipes/RecipeViewModel.h"

#include "items/model/BaseItemScript.h"
#include "kitchen/recipes/RecipeInfoExt.h"
#include "kitchen/recipes/RecipeUnlockManager.h"

REGISTER_TYPE(RecipeViewModel)

bool RecipeViewModel::IsUnlocked() const
{
    return AppInterface::RecipeUnlockManager->IsUnlocked(RecipeInfo);
}

ItemQuantity RecipeViewModel::MainYieldQuantity() const
{
    return RecipeInfoExt::MainYieldQuantity(RecipeInfo);
}
