#pragma once

#include "progression/competition/CompetitionDish.h"

namespace CreativeCooking
{
/// A line of the verdict, in the player's language.
struct CookingPointDescription
{
    std::string description, pointString;

    DESCRIBE(CookingPointDescription, (), (description, pointString))
};

struct DishScore
{
    int total = 0;
    std::vector<CookingPointDescription> descriptions;
};

/// The rules by which every dish is judged.
struct DishScoring
{
    std::vector<Ref<CookingCombo>> globalCombos;
    std::vector<int> starRatings;
    std::vector<int> starRatingPoints; // beside them

    int BonusPointsForIngredient(const BaseItemScript& ingredient) const;
    /// The dish itself, its stars and its combos, multiplied by how near its flavour comes to the judge's wish.
    DishScore TotalPointsForDishWithIngredients(const CompetitionDish& dish, const Ingredients& ingredients) const;

    DESCRIBE(DishScoring, (), (globalCombos, starRatings, starRatingPoints))
};
}
