/*
 * Runs the parameter validators over whole sets of tables and compares what they say, word for
 * word. The tables are either those of the running game or ones written as JSON in a test, which
 * pass through the schema, the binary form and the loader before they are checked. The messages
 * come back grouped by type, and a helper cuts them down to the findings of one record. The last
 * test hands in validators of its own to see what becomes of exceptions and of failures without a
 * message.
 */
#include "Logged.h"
#include "app/DrivenGame.h"
#include "engine/core/Files.h"
#include "engine/draw/Renderer.h"
#include "frame/AppInterface.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterManager.h"
#include "params/records/RecipeInfo.h"
#include "params/validation/ParameterManagerValidator.h"
#include "params/validation/Validator.h"

#include <flatbuffers/idl.h>

namespace
{
class TableChecks : public testing::Test
{
protected:
    // Runs after both members are made, so the game has started and plays on a little before a
    // test reads its tables.
    TableChecks()
    {
        Renderer::Close();
        game.Wait(1);
    }

    static ValidationErrors Check(const IParameterManager& tables)
    {
        ValidationErrors errors;
        const bool isValid =
            ParameterManagerValidator(ParameterManagerValidator::SearchProjectAndConstructAllParameterValidators())
                .IsValidParameterManager(tables, errors);
        // The verdict and the messages have to agree in every check: a false without a message, or
        // a message beside a true, fails the calling test.
        EXPECT_EQ(isValid, errors.empty());
        return errors;
    }
    static ValidationErrors Check(const char* json)
    {
        flatbuffers::Parser parser;
        // The schema has to come first, as it tells the parser how to read the JSON. A failed
        // parse is only noted, with the parser's own text, and the code below still runs.
        EXPECT_TRUE(parser.Parse(Files::Read("src/params/parameters.fbs")->c_str()) && parser.Parse(json))
            << parser.error_;
        // Declared after the parser and so gone before it: the buffer that the loader reads
        // belongs to the parser's builder.
        ParameterManager tables;
        GeneratedParameterDataLoader().LoadData(
            tables, {reinterpret_cast<const char*>(parser.builder_.GetBufferPointer()), parser.builder_.GetSize()});
        return Check(tables);
    }
    /// Without the frame that all messages of a record have.
    static std::string Findings(const ValidationErrors& errors, const std::string& type, const std::string& record)
    {
        // Tables without an identifier are asked for with an empty record, which gives [] here.
        // Messages of another shape are skipped, so a test has to look for those in the errors
        // themselves.
        const std::string frame =
            "<color=orange>(" + type + ")</color><color=yellow><b>[" + record + "]</b></color> has error: <color=red>";
        // The raw strings in the tests open with a line break, so the result does too. Without
        // findings it is this break alone.
        std::string text = "\n";
        // The 8 is the length of the closing color tag. With a frame of 70 characters, a message
        // of 100 keeps the 22 between the two.
        if (const auto* messages = errors.Get(type))
            for (const std::string& message : *messages)
                if (message.starts_with(frame) && message.ends_with("</color>"))
                    text += message.substr(frame.size(), message.size() - frame.size() - 8) + "\n";
        return text;
    }

    // Stands before the game, so it is made first and goes last: what is logged while the game
    // starts counts too.
    const Logged logged{LogLevel::Error};
    DrivenGame game{Launch{.isForDevelopers = true}};
};
}

TEST_F(TableChecks, TheShippedTablesHaveNoMistakes)
{
    for (const auto& [type, messages] : Check(*AppInterface::ParameterManager.Get()))
        ADD_FAILURE() << fmt::format("{}", fmt::join(messages, "\n"));
    EXPECT_EQ(logged.Count("exist"), 0) << logged.Text();
}

TEST_F(TableChecks, MistakesAreToldInTheirOwnWords)
{
    // The blocks below are compared whole, so a mistake that has no line there must pass
    // unnoticed. That holds for the bucket weight of 0 in common:0 and for the trophy_reward.
    const ValidationErrors errors = Check(R"({
        compendium_info: [{ identifier: "chain", root_item: "Tomatoe", category: "ingredients" }],
        currency_manager_parameters: [{ gems_to_gold: -0.5, free_expedite_minutes: -1, expedite_time_costs: [1, -2],
                                        expedite_time_cost_buckets: ["0:0:0", "0:10:0", "soon", "0:5:0"] }],
        foreman_task_info: [{ identifier: "Tomato", grand_opening_visuals_parent: "Tent" }],
        gacha_banner_info: [{ identifier: "draw", cost: "coins:0", multi_cost: "gold", free_pull_reset_dhm: "-1:x:2",
                              free_pull_cooldown_dhm: "0:0", buckets: ["common:0", "rare:-1", "common"] }],
        gacha_bucket_info: [{ identifier: "common", items: ["Tomato:x", "Tomato:1", "Nothing:x"] }],
        rate_our_app_parameters: [{ quests_triggering_rate: ["Fly"] }],
        recipe_info: [{ identifier: "soup", recipe_set: "Pot", required_appliance_level: 1, ingredients: ["Tomato"],
                        trophy_reward: "Nothing", rare_reward: "Gone" }],
        recipe_set_info: [{ identifier: "Oven" }] })");

    EXPECT_EQ(Findings(errors, "CompendiumInfo", "chain"),
              "\nproperty <b>[RootItem]</b> references non existing item [Tomatoe] in the ItemFactory."
              "\nproperty <b>[Category]</b> [ingredients] is a non existent category \n");
    // Places count from 0, so [1] is the -2. The unreadable "soon" does not end the check: "0:5:0"
    // after it is still found too small. Two costs against four buckets give the last line.
    EXPECT_EQ(Findings(errors, "CurrencyManagerParameters", ""), R"(
property <b>[GemsToGold]</b> with value [-0.5] must be greater [0].
property <b>[FreeExpediteTimeHMS.y]</b> with value [-1] must be greater [0].
property <b>[ExpediteTimeCosts[1]]</b> with value [-2] must be greater [0].
property <b>[ExpediteTimeCostBuckets[0]]</b> with value [0:0:0] must be greater than <b>[0]</b>
property <b>[ExpediteTimeCostBuckets[2]]</b> with value [soon] must be in the format [HH:mm:ss]. HH, mm, ss must be greater or equals to 0.
property <b>[ExpediteTimeCostBuckets[3]]</b> with value [0:5:0] must be greater than <b>[ExpediteTimeCostBuckets[2]]</b>
property <b>[ExpediteTimeCosts]</b> length must be the same as property <b>[ExpediteTimeCostBuckets]</b>.
)");
    EXPECT_EQ(Findings(errors, "ForemanTaskInfo", "Tomato"), R"(
property <b>[GrandOpeningVisualsParent]</b> references non existing item [Tent] in the ItemFactory.
)");
    // One value can bring several lines: coins:0 has a wrong currency and no positive amount, and
    // -1:x:2 is told once for the -1 and once for the x. MultiPullCount is not in the JSON and so
    // has the default 0.
    EXPECT_EQ(Findings(errors, "GachaBannerInfo", "draw"), R"(
property <b>[Cost]</b> with value [coins:0] must be either gold or gems.
property <b>[Cost]</b> with value [coins:0] needs a valid positive numeric value.
property <b>[MultiCost]</b> with value [gold] must be in the format gold:[amount] or gems:[amount].
property <b>[MultiPullCount]</b> with value [0] must be greater [1].
property <b>[FreePullResetDHM]</b> with value [-1:x:2] must have all components be positive integers.
property <b>[FreePullResetDHM]</b> with value [-1:x:2] must have all components be positive integers.
property <b>[FreePullCooldownDHM]</b> with value [0:0] must be in the format [D]:[H]:[M].
property <b>[Buckets[1]]</b> references non existing <b>(GachaBucketInfo)[rare]</b>.
property <b>[Buckets[1]]</b> with value [rare:-1] must have a positive integer weight.
property <b>[Buckets[2]]</b> with value [common] must be in the format [bucket]:[weight].
)");
    EXPECT_EQ(Findings(errors, "GachaBucketInfo", "common"), R"(
property <b>[Items]</b> has non integer quantity <b>[x]</b>.
property <b>[Items]</b> has must have a quantity of at least 1.
property <b>[Items]</b> references non existing item [Nothing] in the ItemFactory.
)");
    EXPECT_EQ(Findings(errors, "RateOurAppParameters", ""), R"(
property <b>[QuestsTriggeringRate]</b> references non existing quest [Fly]
)");
    EXPECT_EQ(Findings(errors, "RecipeInfo", "soup"), R"(
property <b>[RecipeSet]</b> references non existing <b>(RecipeSetInfo)[Pot]</b>.
property <b>[Ingredients]</b> must have quantities delimited with :
property <b>[YieldsLength]</b> with value [0] must be greater [1].
property <b>[RareReward]</b> references non existing item [Gone] in the ItemFactory.
)");
    // Has no record frame, so Findings would drop it. The only recipe set in the JSON is Oven,
    // which leaves the appliance's Skillet without an entry.
    EXPECT_THAT(*errors.Get("RecipeInfo"),
                testing::Contains("Skillet-ApplianceScript recipeSetIdentifiers's [Skillet] doesn't exist in CSVs."));
    EXPECT_EQ(Findings(errors, "RecipeSetInfo", "Oven"), "\nHas no recipes referencing it.\n");
}

TEST_F(TableChecks, ValidatorsThatThrowOrSayNothingAreHeardOf)
{
    using PryxParameters::RecipeInfo;
    struct Throwing : IParameterValidator
    {
        bool AreValidParameters(const IParameterManager& tables, std::optional<ValidationErrors>& errors) const override
        {
            // An exception may cost only the record it came from: the count below expects one
            // message for each recipe.
            const auto check = [](Validator&, const RecipeInfo&) { throw std::out_of_range("oops"); };
            return Validator::ValidateInfos<RecipeInfo>(tables, &RecipeInfo::Identifier, check).HandOver(errors);
        }
    };
    struct Silent : IParameterValidator
    {
        bool AreValidParameters(const IParameterManager&, std::optional<ValidationErrors>&) const override
        {
            return false;
        }
    };
    ParameterManagerValidator::Validators validators;
    validators.push_back(std::make_unique<Throwing>());
    validators.push_back(std::make_unique<Silent>());
    // A second one after the silent validator shows that neither kind of failure keeps the later
    // validators from running.
    validators.push_back(std::make_unique<Throwing>());
    const IParameterManager& tables = *AppInterface::ParameterManager.Get();
    ValidationErrors errors;
    EXPECT_FALSE(ParameterManagerValidator(std::move(validators)).IsValidParameterManager(tables, errors));
    // Has to stop the test, as the lines below read the first and second entry. Both throwing
    // validators share the entry of their type, hence twice the number of recipes.
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_EQ(errors.begin()->second.size(), 2 * tables.GetParameters<RecipeInfo>().size());
    EXPECT_THAT(errors.begin()->second[0],
                testing::HasSubstr("Issue with validation code with exception: std::out_of_range: oops"));
    EXPECT_THAT(std::next(errors.begin())->second[0],
                testing::StartsWith("Failed validation with no error message in validator "));
}
