#pragma once

#include "engine/content/DataAsset.h"
#include "items/model/BaseItemScript.h"

#include <string>
#include <vector>

namespace CreativeCooking
{
using Ingredients = std::vector<Ref<BaseItemScript>>; // templates

enum class FlavorLevel
{
    Neutral,
    Slightly,
    Moderately,
    Very
};
DESCRIBE_ENUM(FlavorLevel, Neutral, Slightly, Moderately, Very)

/// What may go into one place of a dish.
class IngredientCategory : public DataAsset
{
public:
    std::string categoryName;
    bool isOptional = false;
    Ingredients validIngredients;

    DESCRIBE(IngredientCategory, (DataAsset), (categoryName, isOptional, validIngredients))
};

/// Ingredients that go well together.
class CookingCombo : public DataAsset
{
public:
    std::string comboName;
    Ingredients ingredients;
    int minIngredientsRequired = 0;
    int globalBonusPoints = 0; // where it counts in every dish

    bool IsIn(const Ingredients& used) const;

    DESCRIBE(CookingCombo, (DataAsset), (comboName, ingredients, minIngredientsRequired, globalBonusPoints))
};

/// Flavour points up to the cutoff taste like this level.
struct PointBucket
{
    FlavorLevel flavorLevel = FlavorLevel::Neutral;
    int maxPointCutoff = 0;
    std::string overrideHint = {};
    bool shouldIgnoreCutoff = false; // in the score; the hint still uses it

    DESCRIBE(PointBucket, (), (flavorLevel, maxPointCutoff, overrideHint, shouldIgnoreCutoff))
};

/// What the judge makes of a flavour that is so many buckets from the wish.
struct PointBucketMultiplierInfo
{
    int bucketsOffTarget = -1;
    float multiplier = 1;
    std::string overrideSingleFlavorDescription = {}, overrideFlavorScaleDescription = {}; // {0} is a flavour

    DESCRIBE(PointBucketMultiplierInfo, (),
             (bucketsOffTarget, multiplier, overrideSingleFlavorDescription, overrideFlavorScaleDescription))
};

struct DishPointConfig
{
    static inline const PointBucketMultiplierInfo DefaultMultiplierInfo;

    std::vector<PointBucket> pointCutoffs{
        {FlavorLevel::Neutral, 0}, {FlavorLevel::Slightly, 1}, {FlavorLevel::Moderately, 2}, {FlavorLevel::Very, 3}};
    std::vector<PointBucketMultiplierInfo> multiplierCutoffs;

    const PointBucketMultiplierInfo& MultiplierInfoForBucketsOffTarget(int bucketsOffTarget) const;

    DESCRIBE(DishPointConfig, (), (pointCutoffs, multiplierCutoffs))
};

/// A puzzle of the competition: one ingredient of each category, and a judge who wishes for a flavour.
class CompetitionDish : public DataAsset
{
public:
    std::string dishName;
    Sprite icon;
    glm::ivec3 cookTimeHMS{0};
    std::vector<Ref<IngredientCategory>> ingredientCategories;

    std::string judgeName;
    Sprite judgeIcon;
    std::string overrideJudgeDescription;
    FlavorLevel targetFlavorLevel = FlavorLevel::Neutral;
    FlavorType targetFlavor = FlavorType::Savory;
    bool usesFlavorScale = false; // the negative flavour counts against the target
    FlavorType negativeFlavor = FlavorType::Savory;

    int basePoints = 0;
    DishPointConfig points;
    std::vector<Ref<CookingCombo>> combos;
    std::vector<int> comboBonuses; // beside them

    /// -1 when no bucket has the wished level.
    int TargetBucketIndex() const;
    static int PointsTowardsTargetFlavor(const Ingredients& ingredients, FlavorType flavor);
    int NetFlavorPoints(const Ingredients& ingredients) const;

    // In the player's language.
    static std::string FlavorName(FlavorType flavor);
    static std::string FlavorDescription(FlavorLevel level, FlavorType flavor);
    std::string JudgeDescription() const;
    std::string HintForNetFlavorPoints(int net) const;

    DESCRIBE(CompetitionDish, (DataAsset),
             (dishName, icon, cookTimeHMS, ingredientCategories, judgeName, judgeIcon, overrideJudgeDescription,
              targetFlavorLevel, targetFlavor, usesFlavorScale, negativeFlavor, basePoints, points, combos,
              comboBonuses, JudgeDescription))
};
}
