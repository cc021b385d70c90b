/*
 * Stores the pick for one place in a dish and tells bound views about it, while the manager
 * decides which place is selected.
 */
#include "progression/competition/ActiveCompetitionIngredientInfo.h"

#include "progression/competition/CreativeCookingManager.h"

REGISTER_TYPE(CreativeCooking::ActiveCompetitionDishIngredientCategoryInfo)
REGISTER_TYPE(CreativeCooking::ActiveCompetitionIngredientInfo)

using namespace CreativeCooking;

void ActiveCompetitionDishIngredientCategoryInfo::SetSelectedIngredient(BaseItemScript* ingredient)
{
    _selectedIngredient = ingredient;
    // Both names are raised because both are read from the same field; a null ingredient empties
    // the place.
    RaisePropertiesChanged({"SelectedIngredient", "HasSelectedIngredient"});
}

bool ActiveCompetitionDishIngredientCategoryInfo::IsSelectedCategory() const
{
    return AppInterface::CreativeCookingManager->IsDishCategorySelected(CategoryIndex);
}
