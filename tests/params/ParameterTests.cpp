/*
 * Loads the game's real parameter file and checks the records that must be in it, then feeds
 * damaged copies of the same file to the loader. The remaining tests cover an empty manager, the
 * translation hook and the small text parsers for dictionaries, times and integers. Apart from the
 * global translation delegate, which its test sets and clears again, each test works on objects of
 * its own.
 */
#include "engine/content/Content.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterAssetLoader.h"
#include "params/ParameterDataUtil.h"
#include "params/ParameterLocalizationHandler.h"
#include "params/ParameterManager.h"
#include "params/ParameterText.h"
#include "params/StringDictParser.h"
#include "params/records/CurrencyManagerParameters.h"
#include "params/records/GameParameters.h"
#include "params/records/LocalNotificationParameters.h"
#include "params/records/RateOurAppParameters.h"
#include "params/records/RecipeInfo.h"

#include <gtest/gtest.h>

using namespace PryxParameters;

TEST(Parameters, TheRealFileHoldsWhatTheGameCannotDoWithout)
{
    ParameterManager tables;
    // The reference is taken while the table is still empty and read after loading, so the manager
    // has to fill the same container rather than replace it.
    const auto& askedEarly = tables.GetParameters<RecipeInfo>();
    const auto loader = ParameterAssetLoaderProvider::CreateParameterAssetLoader();
    loader->LoadData(tables, GeneratedParameterDataLoader());
    ASSERT_EQ(loader->Status(), ParameterAssetLoaderStatus::Loaded);
    EXPECT_FALSE(askedEarly.empty());
    // A record that the table already holds cannot be loaded a second time.
    EXPECT_THROW(tables.LoadParameter(askedEarly[0], std::nullopt), std::invalid_argument);
    EXPECT_GT(tables.Settings<GameParameters>().LevelExpCostsLength(), 0);
    EXPECT_GT(tables.Settings<GameParameters>().LevelEnergyRewardLength(), 0);
    EXPECT_EQ(tables.Settings<CurrencyManagerParameters>().FreeExpediteTimeHMS(), glm::ivec3(0, 0, 30));
    // The result is not needed: Settings throws when the record is missing, and that alone fails
    // the test.
    tables.Settings<LocalNotificationParameters>();
    tables.Settings<RateOurAppParameters>();

    const RecipeInfo soup = *tables.GetParameter<RecipeInfo>("TomatoSoup");
    EXPECT_EQ(soup.CookTimeHMS(), glm::ivec3(0, 0, 30));
    EXPECT_EQ(soup.Ingredients(0), "Tomato:2");
    // One past the last ingredient yields an empty text instead of reading beyond the vector.
    EXPECT_EQ(soup.Ingredients(soup.IngredientsLength()), "");
    EXPECT_FALSE(tables.GetParameter<RecipeInfo>("tomatosoup"));
}

TEST(Parameters, ADamagedFileFailsCleanly)
{
    const std::string good = *Content::ReadFile("GeneratedParameterData/Parameter.bin");
    // Loads the bytes and then reads from each recipe, so that damage which only shows on access
    // is met as well. The bytes are taken by value because the loader consumes them, while the
    // good copy is needed again.
    const auto load = [](std::string bytes)
    {
        ParameterManager tables;
        GeneratedParameterDataLoader().LoadData(tables, std::move(bytes));
        for (const RecipeInfo& recipe : tables.GetParameters<RecipeInfo>())
            recipe.Yields(0);
    };
    // Every cut, from the empty file upwards in steps of 97 bytes, must be reported as a
    // runtime_error.
    for (std::size_t size = 0; size < good.size(); size += 97)
        EXPECT_THROW(load(good.substr(0, size)), std::runtime_error) << size;
    for (std::size_t place = 0; place < good.size(); place += 31)
    {
        std::string flipped = good;
        flipped[place] = char(flipped[place] ^ 0xFF);
        // A flipped byte may land in a plain value and go unnoticed, so both loading and throwing
        // are accepted here. What must not happen is a crash or an exception of a foreign type.
        try
        {
            load(flipped);
        }
        catch (const std::exception&)
        {
        }
    }
}

TEST(Parameters, SettingsThatAreMissingAreNamed)
{
    const ParameterManager tables;
    EXPECT_TRUE(tables.GetParameters<RecipeInfo>().empty());
    EXPECT_FALSE(tables.GetKeyValueParameter<GameParameters>());
    // The list and the optional lookup report absence by being empty, but Settings has no such
    // answer and throws.
    EXPECT_THROW(tables.Settings<GameParameters>(), std::logic_error);
}

TEST(Parameters, TextsAreTranslatedWhenTheyAreRead)
{
    std::string asked;
    // Without a delegate the text comes back untouched, spaces included. With one, the key is
    // trimmed before it is asked for, and a text of blanks alone is returned as it is.
    EXPECT_EQ(ParameterLocalizationHandler::GetTranslation(" Soup "), " Soup ");
    ParameterLocalizationHandler::GlobalTranslateStringDelegate = [&](const std::string& key)
    {
        asked = key;
        return "Suppe";
    };
    EXPECT_EQ(ParameterLocalizationHandler::GetTranslation(" Soup "), "Suppe");
    EXPECT_EQ(asked, "Soup");
    EXPECT_EQ(ParameterLocalizationHandler::GetTranslation("  "), "  ");
    // The delegate is global and captures the local string by reference, so it must be gone before
    // the test ends.
    ParameterLocalizationHandler::GlobalTranslateStringDelegate = nullptr;
}

TEST(Parameters, EncodedTexts)
{
    const auto dictionary = StringDictParser::ParseStringString(" a:1|b:2 ");
    EXPECT_EQ(dictionary.begin()->first, "a");
    EXPECT_EQ(*dictionary.Get("b"), "2");
    // An empty last entry, a second colon, a missing value and a repeated key are each refused,
    // whereas a blank text is simply an empty dictionary.
    for (const char* wrong : {"a:1|", "a:1:2", "a", "a:1|a:2"})
        EXPECT_THROW(StringDictParser::ParseStringString(wrong), std::invalid_argument) << wrong;
    EXPECT_TRUE(StringDictParser::ParseStringString("  ").empty());

    glm::ivec3 time;
    EXPECT_TRUE(ParameterDataUtil::TryParseTimeHmsVector3Int("1:30:00", time));
    EXPECT_EQ(time, glm::ivec3(1, 30, 0));
    for (const char* wrong : {"1:-5:0", "1:30", "1:30:00:00", "a:0:0", ""})
    {
        EXPECT_FALSE(ParameterDataUtil::TryParseTimeHmsVector3Int(wrong, time)) << wrong;
        // A failed parse also clears the output, so the 1:30:00 read before does not survive.
        EXPECT_EQ(time, glm::ivec3(0));
    }

    struct
    {
        const char* text;
        // Blanks around the number and a single sign are accepted. 2147483648 is one more than a
        // 32-bit int holds and gives no value instead of wrapping around.
        std::optional<int> number;
    } const numbers[] = {{" 3 ", 3}, {"+3", 3}, {"-3", -3}, {"+-3", {}}, {"3x", {}}, {"", {}}, {"2147483648", {}}};
    for (const auto& [text, number] : numbers)
        EXPECT_EQ(ParameterText::ToInt(text), number) << text;
}
