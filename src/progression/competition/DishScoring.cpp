/*
 * Works out the score of a cooked dish together with the lines that explain it to the player.
 * Points for the dish, its ingredients' stars and its combos are added up first; the flavor then
 * scales that sum by a percentage. Each step writes its text into the same DishScore, so the lines
 * appear in the order of the calculation.
 */
#include "progression/competition/DishScoring.h"

#include "engine/core/Rounding.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(CreativeCooking::CookingPointDescription)
REGISTER_TYPE(CreativeCooking::DishScoring)

using namespace CreativeCooking;

namespace
{
using Texts = StringExtensions;

// Changes the sum and its explanation together, so that the listed points add up to the total
// before the flavor counts.
void Award(DishScore& score, std::string reason, int points)
{
    score.total += points;
    score.descriptions.push_back({std::move(reason), fmt::format("+{}", points)});
}

void AwardCombo(DishScore& score, const std::string& reason, const CookingCombo& combo, int points)
{
    Award(score, Texts::GetLocalizedString(reason, Texts::GetLocalizedString(combo.comboName)), points);
}

std::string AverageStars(const Ingredients& ingredients)
{
    // Needs at least one ingredient, which the caller ensures by asking only after a star bonus.
    // Dividing by a double keeps the fraction: 3, 4 and 4 stars give 3.7.
    int stars = 0;
    for (const auto& ingredient : ingredients)
        stars += ingredient->starRating;
    return Texts::GetLocalizedString("{0:0.0}", stars / double(ingredients.size()));
}

std::string FlavorVerdict(const CompetitionDish& dish, const PointBucketMultiplierInfo& info, int offset)
{
    const std::string target = CompetitionDish::FlavorName(dish.targetFlavor);
    // A configured text takes precedence, even for a perfect flavor. On a scale, a negative offset
    // names the flavor at the other end instead of the target.
    if (dish.usesFlavorScale && !info.overrideFlavorScaleDescription.empty())
        return Texts::GetLocalizedString(info.overrideFlavorScaleDescription,
                                         offset < 0 ? CompetitionDish::FlavorName(dish.negativeFlavor) : target);
    if (!dish.usesFlavorScale && !info.overrideSingleFlavorDescription.empty())
        return Texts::GetLocalizedString(info.overrideSingleFlavorDescription, target);
    if (offset == 0)
        return Texts::GetLocalizedString("Perfect flavor!");
    return Texts::GetLocalizedString(offset < 0 ? "Not {0} enough" : "Too {0}", target);
}

void JudgeFlavor(DishScore& score, const CompetitionDish& dish, int net)
{
    const auto& buckets = dish.points.pointCutoffs;
    // Takes the first bucket that reaches the amount, so cutoffs must rise. Ignored buckets are
    // passed over but still count in the index.
    const auto bucket = std::find_if(buckets.begin(), buckets.end(),
                                     [&](const PointBucket& one)
                                     { return !one.shouldIgnoreCutoff && one.maxPointCutoff >= std::abs(net); });
    // An amount beyond the last cutoff leaves the score as it is and adds no line.
    if (bucket == buckets.end())
        return;
    const int index = int(bucket - buckets.begin());
    // The sign of the flavor goes onto the index. With cutoffs 2, 5 and 10, a net of -4 falls in
    // bucket 1 and becomes -1; if the target is 1, the offset is -2 and the multiplier for two
    // buckets off applies.
    const int offset = (net < 0 ? -index : index) - dish.TargetBucketIndex();
    const PointBucketMultiplierInfo& info = dish.points.MultiplierInfoForBucketsOffTarget(std::abs(offset));
    // Five digits hide that 0.9 is no float; single precision makes 10 x 0.7 a whole 7.
    const std::string percent = fmt::format("{:+.5g}", (info.multiplier - 1) * 100);
    // A multiplier of 1.25 reads as +25% and turns 40 points into 50.
    score.descriptions.push_back({FlavorVerdict(dish, info, offset), Texts::GetLocalizedString("{0}%", percent)});
    score.total = ToWhole(info.multiplier * float(score.total));
}
}

int DishScoring::BonusPointsForIngredient(const BaseItemScript& ingredient) const
{
    // Ratings and points are paired by position, and surplus entries of the longer list are
    // ignored. A rating that isn't listed earns 0.
    for (std::size_t i = 0; i < std::min(starRatings.size(), starRatingPoints.size()); ++i)
        if (starRatings[i] == ingredient.starRating)
            return starRatingPoints[i];
    return 0;
}

DishScore DishScoring::TotalPointsForDishWithIngredients(const CompetitionDish& dish,
                                                         const Ingredients& ingredients) const
{
    DishScore score;
    Award(score, Texts::GetLocalizedString("Completed Dish"), dish.basePoints);

    int starBonus = 0;
    for (const auto& ingredient : ingredients)
        starBonus += BonusPointsForIngredient(*ingredient);
    // Without a bonus both lines are left out, the average included.
    if (starBonus != 0)
    {
        Award(score, Texts::GetLocalizedString("Ingredient bonuses"), starBonus);
        score.descriptions.push_back(
            {Texts::GetLocalizedString("Average ingredient star value"), AverageStars(ingredients)});
    }

    // A global combo brings its own bonus, while a dish's combo gets the one at its position in
    // comboBonuses. A combo in both lists counts twice.
    for (const auto& combo : globalCombos)
        if (combo->IsIn(ingredients))
            AwardCombo(score, "Combo bonus ({0})", *combo, combo->globalBonusPoints);
    for (std::size_t i = 0; i < std::min(dish.combos.size(), dish.comboBonuses.size()); ++i)
        if (dish.combos[i]->IsIn(ingredients))
            AwardCombo(score, "Special dish combo ({0})", *dish.combos[i], dish.comboBonuses[i]);

    // Has to come last, as it scales all points so far: 100 for the dish, 20 for stars and 30 for
    // a combo make 150, and a multiplier of 0.8 leaves 120.
    JudgeFlavor(score, dish, dish.NetFlavorPoints(ingredients));
    return score;
}
