#pragma once

#include "progression/competition/CompetitionDish.h"
#include "ui/binding/ObservableObjectBase.h"

namespace CreativeCooking
{
/// A place in the selected dish, and what the player has picked for it.
class ActiveCompetitionDishIngredientCategoryInfo : public ObservableObjectBase
{
public:
    int CategoryIndex = 0;
    Ref<IngredientCategory> Category;

    BaseItemScript* SelectedIngredient() const { return _selectedIngredient; }
    void SetSelectedIngredient(BaseItemScript* ingredient);
    bool HasSelectedIngredient() const { return bool(_selectedIngredient); }
    bool IsSelectedCategory() const;

    DESCRIBE(ActiveCompetitionDishIngredientCategoryInfo, (ObservableObjectBase),
             (CategoryIndex, Category, SelectedIngredient, HasSelectedIngredient, IsSelectedCategory))

private:
    Ref<BaseItemScript> _selectedIngredient;
};

/// Something that could be picked for the selected place.
class ActiveCompetitionIngredientInfo : public ObservableObjectBase
{
public:
    Ref<BaseItemScript> Ingredient;
    int QuantityOwned = 0; // in the pantry and not yet in the dish

    bool CanSelect() const { return QuantityOwned > 0; }

    DESCRIBE(ActiveCompetitionIngredientInfo, (ObservableObjectBase), (Ingredient, QuantityOwned, CanSelect))
};
}
