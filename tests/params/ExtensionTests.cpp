/*
 * Checks the helper functions that turn raw parameter records into game values: costs, durations,
 * weighted buckets, pet levels and drops. The fixture compiles a small set of JSON tables against
 * the shipped schema, loads the binary result into a ParameterManager and installs that manager in
 * AppInterface, where the helpers find it. Each test then fetches records by identifier and
 * compares a well-formed text with a malformed one beside it. Some helpers answer a bad text with
 * an empty result and others throw, and the tests pin down which does which.
 */
#include "engine/Engine.h"
#include "engine/core/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "items/model/BaseItemRegistry.h"
#include "items/model/BaseItemScript.h"
#include "kitchen/recipes/RecipeSetInfoExt.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterManager.h"
#include "progression/compendium/CompendiumInfoExt.h"
#include "progression/gacha/GachaBannerInfoExt.h"
#include "progression/gacha/GachaBucketInfoExt.h"
#include "progression/pets/PetInfoExt.h"
#include "progression/pets/PetLevelInfoExt.h"

#include <flatbuffers/idl.h>
#include <gtest/gtest.h>

using namespace PryxParameters;

namespace
{
/// Tables as a designer could write them, with the mistakes that happen.
constexpr const char* tables = R"({
  recipe_set_info: [ { identifier: "Oven" }, { identifier: "Grill" } ],
  recipe_info: [ { identifier: "Bread", recipe_set: "Oven" }, { identifier: "Tea", recipe_set: "oven" },
                 { identifier: "Pie", recipe_set: "Oven" } ],
  compendium_info: [ { identifier: "Tomatoes", category: "Ingredients" }, { identifier: "Odd", category: "ribbons" } ],
  gacha_banner_info: [ { identifier: "Draw", cost: "gems:5:x", multi_cost: "Gold:150", free_pull_reset_dhm: "1:2",
                         free_pull_cooldown_dhm: "1:2:30", buckets: [ "Common:60", "Common", "Lost:5", "Common:x" ] } ],
  gacha_bucket_info: [ { identifier: "Common", items: [ "Tomato:3", "Tomato:three", "Unicorn:1" ] } ],
  pet_info: [ { identifier: "Cat", food_values: [ "Milk:4", "Unicorn:9" ] },
              { identifier: "Dog", food_values: [ "Milk" ] } ],
  pet_level_info: [
    { identifier: "Cat_0", new_actions: [ "Purr" ], reward_hours: 1, reward_minutes: 2, reward_seconds: 3,
      reward: "Tomato:1-3-25|Gem:2-2-100" },
    { identifier: "Cat_1", reward: "Tomato:1-3" }, { identifier: "Cat_2" }, { identifier: "Cat_4", new_actions: [ "Fly" ] } ]
})";

struct Extensions : testing::Test
{
    // The schema has to be parsed before the tables, because the parser reads JSON against the
    // types it already knows. EXPECT is used since gtest's fatal assertions cannot be used in a
    // constructor.
    Extensions()
    {
        flatbuffers::Parser parser;
        EXPECT_TRUE(parser.Parse(Files::Read("src/params/parameters.fbs")->c_str())) << parser.error_;
        EXPECT_TRUE(parser.Parse(tables)) << parser.error_;
        const auto& built = parser.builder_;
        const auto manager = std::make_shared<ParameterManager>();
        // The builder's memory belongs to the local parser, so the bytes are copied into a string
        // of their own before loading.
        GeneratedParameterDataLoader().LoadData(
            *manager, std::string(reinterpret_cast<const char*>(built.GetBufferPointer()), built.GetSize()));
        AppInterface::ParameterManager = manager;
        // Helpers that turn names such as "Tomato" into items need a registry in the scene.
        SceneObject::Create("Items").Add<BaseItemRegistry>();
    }

    ~Extensions() override { Engine::Reset(); }

    // Dereferences the lookup unchecked, so the identifier must stand in the tables above with
    // exactly that spelling.
    template<class T>
    T Get(const char* identifier)
    {
        return *AppInterface::ParameterManager->GetParameter<T>(identifier);
    }
};
}

TEST_F(Extensions, RecordsOfTwoTablesFindEachOther)
{
    const auto recipes = RecipeSetInfoExt::RecipesInfos(Get<RecipeSetInfo>("Oven"));
    // Bread and Pie belong to "Oven". Tea names "oven", and the match is case-sensitive, so it is
    // left out.
    ASSERT_EQ(recipes.size(), 2u);
    EXPECT_EQ(recipes[1].Identifier(), "Pie");
    EXPECT_TRUE(RecipeSetInfoExt::RecipesInfos(Get<RecipeSetInfo>("Grill")).empty());

    EXPECT_EQ(CompendiumInfoExt::GetCategoryEnum(Get<CompendiumInfo>("Tomatoes")),
              CompendiumManager::CategoryTypes::Ingredients);
    EXPECT_THROW(CompendiumInfoExt::GetCategoryEnum(Get<CompendiumInfo>("Odd")), std::invalid_argument);
}

TEST_F(Extensions, ADrawToleratesBadTexts)
{
    const auto draw = Get<GachaBannerInfo>("Draw");
    // The currency name may be lower case, and the surplus third part of "gems:5:x" does no harm.
    EXPECT_EQ(GachaBannerInfoExt::GetCost(draw, false).costType, Purchasing::CostType::Gems);
    EXPECT_EQ(GachaBannerInfoExt::GetCost(draw, false).currencyCost, 5);
    EXPECT_EQ(GachaBannerInfoExt::GetCost(draw, true).costType, Purchasing::CostType::Gold);
    EXPECT_EQ(GachaBannerInfoExt::GetCost(draw, true).currencyCost, 0);
    // Days, hours and minutes: 1:2:30 is 86400 + 7200 + 1800 = 95400 seconds. The reset text "1:2"
    // has only two parts and therefore counts as 0.
    EXPECT_EQ(GachaBannerInfoExt::FreePullCooldownSeconds(draw), 95400);
    EXPECT_EQ(GachaBannerInfoExt::FreePullResetSeconds(draw), 0);

    const auto common = GachaBannerInfoExt::GetGachaBucketInfo(draw, 0);
    ASSERT_TRUE(common);
    EXPECT_EQ(common->second, 60);
    // Index 1 has no weight, 2 names a bucket that is not in the table, 3 has a weight that is no
    // number, and -1 and 4 lie outside the list.
    for (int index : {-1, 1, 2, 3, 4})
        EXPECT_FALSE(GachaBannerInfoExt::GetGachaBucketInfo(draw, index)) << index;

    const auto tomatoes = GachaBucketInfoExt::GetGachaBucketItem(common->first, 0);
    ASSERT_TRUE(tomatoes);
    EXPECT_EQ(tomatoes->Item->Name(), "Tomato");
    EXPECT_EQ(tomatoes->Count, 3);
    // Again a count that is no number, an unknown item and both ends of the range give an empty
    // result instead of throwing.
    for (int index : {-1, 1, 2, 3})
        EXPECT_FALSE(GachaBucketInfoExt::GetGachaBucketItem(common->first, index)) << index;
}

TEST_F(Extensions, PetsLearnEatAndGive)
{
    const auto cat = Get<PetInfo>("Cat");
    // Levels are counted upwards from Cat_0 until one is missing, so Cat_4 behind the gap is not
    // reached and the highest index is 2.
    EXPECT_EQ(PetInfoExt::MaxPetLevelIndex(cat), 2);
    // With true, an index that is too high falls back to the last level. A negative index finds
    // nothing even then.
    EXPECT_EQ(PetInfoExt::GetPetLevelInfo(cat, 3, true)->Identifier(), "Cat_2");
    EXPECT_FALSE(PetInfoExt::GetPetLevelInfo(cat, 3, false));
    EXPECT_FALSE(PetInfoExt::GetPetLevelInfo(cat, -1, true));
    EXPECT_EQ(PetInfoExt::SelectPetActionName(cat, 4), "Purr"); // level 3 is missing, so "Fly" is out of reach

    const auto foods = PetInfoExt::CreatePetFoodInfos(cat);
    // An unknown food keeps its entry, with an empty FoodItem, so callers must check that before
    // using it. A food without a value, as Dog has, throws instead.
    ASSERT_EQ(foods.size(), 2u);
    EXPECT_EQ(foods[0].Value, 4);
    EXPECT_FALSE(foods[1].FoodItem);
    EXPECT_THROW(PetInfoExt::CreatePetFoodInfos(Get<PetInfo>("Dog")), std::invalid_argument);

    // 1 hour, 2 minutes and 3 seconds: 3600 + 120 + 3 = 3723.
    EXPECT_EQ(PetLevelInfoExt::RewardTime(Get<PetLevelInfo>("Cat_0")), TimeSpan::FromSeconds(3723));
    const auto drops = PetLevelInfoExt::GetRandomDropData(Get<PetLevelInfo>("Cat_0"));
    ASSERT_EQ(drops.size(), 2u);
    // Each drop reads item:min-max-percent, so "Tomato:1-3-25" gives at most 3 with a chance of
    // 0.25. Cat_1 leaves out the percentage, which throws.
    EXPECT_EQ(drops[0].maxCount, 3);
    EXPECT_FLOAT_EQ(drops[0].chanceToDrop.Value(), 0.25f);
    EXPECT_EQ(drops[1].item->Name(), "Gem");
    EXPECT_THROW(PetLevelInfoExt::GetRandomDropData(Get<PetLevelInfo>("Cat_1")), std::invalid_argument);
}
