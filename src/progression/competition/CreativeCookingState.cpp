/*
 * Turns saved item ids back into item templates, so that a past attempt can be displayed with its
 * ingredients.
 */
#include "progression/competition/CreativeCookingState.h"

#include "items/model/BaseItemScript.h"
#include "items/model/ItemFactory.h"

REGISTER_TYPE(CreativeCooking::PreviousDishAttempt)
REGISTER_TYPE(CreativeCooking::CompetitionDishState)
REGISTER_TYPE(CreativeCooking::CreativeCookingState)

std::vector<Ref<BaseItemScript>> CreativeCooking::IngredientsOf(const std::vector<int>& ids)
{
    std::vector<Ref<BaseItemScript>> ingredients;
    // Positions may shift: if the second of three ids is unknown, the third item comes second.
    // Repeated ids give repeated items.
    for (const int id : ids)
        if (BaseItemScript* item = ItemFactory::GetPrefabBaseItem(id))
            ingredients.emplace_back(item);
    return ingredients;
}

std::vector<Ref<BaseItemScript>> CreativeCooking::PreviousDishAttempt::Ingredients() const
{
    return IngredientsOf(ingredientIds);
}
