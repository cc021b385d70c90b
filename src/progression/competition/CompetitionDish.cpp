/*
 * Works out how a set of ingredients tastes and puts the result into words. Flavour points are
 * summed over the ingredients, reduced by the opposing flavour where the dish uses a scale, and
 * matched against ordered buckets to get a level and a hint. The distance from the wished bucket
 * selects a multiplier, and combos are recognised by ingredient id. These functions only read the
 * dish's data, so the order of calls doesn't matter.
 */
#include "progression/competition/CompetitionDish.h"

#include "engine/core/EnumName.h"
#include "ui/binding/StringExtensions.h"

REGISTER_TYPE(CreativeCooking::IngredientCategory)
REGISTER_TYPE(CreativeCooking::CookingCombo)
REGISTER_TYPE(CreativeCooking::PointBucket)
REGISTER_TYPE(CreativeCooking::PointBucketMultiplierInfo)
REGISTER_TYPE(CreativeCooking::DishPointConfig)
REGISTER_TYPE(CreativeCooking::CompetitionDish)

using namespace CreativeCooking;

namespace
{
template<class Enumeration>
std::string WordFor(Enumeration value)
{
    // The enumerator's name with a small first letter is the localization key: Neutral becomes
    // "neutral". Renaming an enumerator therefore changes the key that is looked up.
    std::string word = EnumName(value);
    word.front() = char(std::tolower(word.front()));
    return StringExtensions::GetLocalizedString(word);
}
}

bool CookingCombo::IsIn(const Ingredients& used) const
{
    const auto isUsed = [&](const auto& wanted) {
        return std::any_of(used.begin(), used.end(),
                           [&](const auto& one) { return one->uniqueId == wanted->uniqueId; });
    };
    // Counts the combo's own entries, not the picks. For a combo of A, B and C that needs 2, the
    // picks A, A give 1 and fail, while A, B give 2 and pass. A minimum of 0 is met by any dish.
    return std::count_if(ingredients.begin(), ingredients.end(), isUsed) >= minIngredientsRequired;
}

const PointBucketMultiplierInfo& DishPointConfig::MultiplierInfoForBucketsOffTarget(int bucketsOffTarget) const
{
    if (multiplierCutoffs.empty())
        return DefaultMultiplierInfo;
    // An exact entry wins; beyond either end the nearest end entry applies, and a gap in the
    // middle gives the default multiplier of 1. With entries for 0, 1 and 3, a distance of 5 uses
    // the entry for 3, and a distance of 2 uses the default. The list must ascend, since its front
    // and back serve as the lowest and highest.
    for (const PointBucketMultiplierInfo& info : multiplierCutoffs)
        if (info.bucketsOffTarget == bucketsOffTarget)
            return info;
    if (bucketsOffTarget < multiplierCutoffs.front().bucketsOffTarget)
        return multiplierCutoffs.front();
    if (bucketsOffTarget > multiplierCutoffs.back().bucketsOffTarget)
        return multiplierCutoffs.back();
    return DefaultMultiplierInfo;
}

int CompetitionDish::TargetBucketIndex() const
{
    for (std::size_t i = 0; i < points.pointCutoffs.size(); ++i)
        if (points.pointCutoffs[i].flavorLevel == targetFlavorLevel)
            return int(i);
    return -1;
}

int CompetitionDish::PointsTowardsTargetFlavor(const Ingredients& ingredients, FlavorType flavor)
{
    int sum = 0;
    for (const auto& ingredient : ingredients)
        sum += ingredient->PointsTowardsFlavor(flavor);
    return sum;
}

int CompetitionDish::NetFlavorPoints(const Ingredients& ingredients) const
{
    // With 5 points for the target and 2 for the negative flavour, the net is 3 on a flavour scale
    // and 5 without one. On a scale it can fall below zero.
    return PointsTowardsTargetFlavor(ingredients, targetFlavor) -
           (usesFlavorScale ? PointsTowardsTargetFlavor(ingredients, negativeFlavor) : 0);
}

std::string CompetitionDish::FlavorName(FlavorType flavor)
{
    return WordFor(flavor);
}

std::string CompetitionDish::FlavorDescription(FlavorLevel level, FlavorType flavor)
{
    return level == FlavorLevel::Neutral ? WordFor(level) : WordFor(level) + " " + WordFor(flavor);
}

std::string CompetitionDish::JudgeDescription() const
{
    if (!overrideJudgeDescription.empty())
        return StringExtensions::GetLocalizedString(overrideJudgeDescription);
    return StringExtensions::GetLocalizedString("I would like something {0}!",
                                                FlavorDescription(targetFlavorLevel, targetFlavor));
}

std::string CompetitionDish::HintForNetFlavorPoints(int net) const
{
    for (const PointBucket& bucket : points.pointCutoffs)
    {
        // Takes the first bucket whose cutoff reaches the size of the net, so the buckets must
        // ascend. With the default cutoffs 0, 1, 2 and 3, a net of -2 passes the first two and
        // lands on Moderately; a net of 4 passes them all and gets the general sentence at the
        // end.
        if (bucket.maxPointCutoff < std::abs(net))
            continue;
        if (!bucket.overrideHint.empty())
            return StringExtensions::GetLocalizedString(bucket.overrideHint);
        // The size chose the level; the sign chooses the flavour, and only on a flavour scale.
        const FlavorType flavor = usesFlavorScale && net < 0 ? negativeFlavor : targetFlavor;
        return StringExtensions::GetLocalizedString("This dish is {0}", FlavorDescription(bucket.flavorLevel, flavor));
    }
    return StringExtensions::GetLocalizedString("What an interesting dish!");
}
