/*
 * Holds the content checker to its word from both sides: the real content must yield no mistake,
 * and content that is broken on purpose must yield the right messages. Broken files go into a
 * copied folder, where a second process checks them and its standard error is compared as a set of
 * lines. Mistakes in a quest are read straight into this process instead, where the check throws.
 * The fixture resets the engine after each test.
 */
#include "app/rules/ContentCheck.h"
#include "backend/sdk/util/system/Process.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/Files.h"

#include <boost/algorithm/string/replace.hpp>
#include <fstream>
#include <nlohmann/json.hpp>

namespace
{
class ContentRules : public testing::Test
{
protected:
    ~ContentRules() override { Engine::Reset(); }
};

/// A copy of the game's content beside a game of its own.
class OtherHouse
{
public:
    OtherHouse()
    {
        namespace fs = std::filesystem;
        // An interrupted run may have left the folder behind, and the copy below has no overwrite
        // option, so it would throw at the first file that exists.
        fs::remove_all(_folder);
        fs::create_directories(_folder);
        fs::copy(Content::Folder(), _folder / "content", fs::copy_options::recursive);
        // Unlike a symbolic link, a hard link gives the program a path of its own in this folder,
        // which is what /proc/self/exe tells it. Both paths must lie on one filesystem.
        fs::create_hard_link(_build / "src/fenwoble", _folder / "fenwoble");
    }
    ~OtherHouse() { std::filesystem::remove_all(_folder); }

    void Write(const std::string& file, const std::string& text) const { Files::Write(_folder / file, text); }

    /// What `fenwoble --check` tells there.
    std::set<std::string> Mistakes() const
    {
        // The exit code isn't looked at. As the lines go into a set, their order and repetitions
        // don't count.
        std::istringstream output(Morvo::RunProcess({_folder / "fenwoble", {"--check"}}).standardError);
        std::set<std::string> lines;
        for (std::string line; std::getline(output, line);)
            lines.insert(line);
        return lines;
    }

private:
    // Two steps up from the running test: /b/tests/x gives /b. It must be declared before _folder,
    // which is built from it.
    const Files::Path _build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    const Files::Path _folder = _build / "tests/other house";
};
}

TEST_F(ContentRules, AreKept)
{
    for (const std::string& mistake : ContentCheck::FindMistakes())
        ADD_FAILURE() << mistake;
}

TEST_F(ContentRules, TellEachMistakeWithItsPlace)
{
    const OtherHouse house;
    std::string tables = *Content::ReadFile("Tables/Parameter.json");
    // The quotes belong to the pattern, so a longer string that merely contains these words stays
    // as it is.
    boost::replace_all(tables, "\"TomatoSoup:1\"", "\"Soap:1\"");
    boost::replace_all(tables, "\"Tomato soup\"", "\"Of a table\"");
    house.Write("content/Tables/Parameter.json", tables);
    std::set<std::string> expected{
        "content/Tables/Parameter.json: recipe_info.TomatoSoup.yields: there is no item Soap",
        "content/Tables/Parameter.json: recipe_info.TomatoSoup.name: content/Texts/de lacks \"Of a table\""};

    // A row holds a file, its new content and the line expected for it. The last argument of parse
    // lets the file have comments.
    std::ifstream mistakes(Content::Folder().parent_path() / "tests/content/Mistakes.json");
    for (const Json& row : Json::parse(mistakes, nullptr, true, true))
    {
        house.Write("content/" + row[0].get<std::string>(),
                    row[1].is_string() ? row[1].get<std::string>() : row[1].dump());
        // A row without a message is content that must pass: a line about it would be one too many
        // in the comparison below.
        if (row[2].is_string())
            expected.insert(row[2]);
    }
    EXPECT_THAT(house.Mistakes(), testing::UnorderedElementsAreArray(expected));
}

TEST_F(ContentRules, AQuestsMistakeIsToldBeforeTheGameBegins)
{
    const auto gift = [](const std::string& fields)
    {
        return R"("extends": "@Story/Steps/Gorm", "children": { "Then": { "components": [{ "CreateItems": {)" + fields +
               "} }] } }";
    };
    const struct
    {
        std::string quest, step, mistake;
    } cases[] = {
        {R"("questPrereq": "@Quests/OpenTheStall")", "", "TheFeast: it comes by itself, so it must stand in"},
        {R"("itemRewards": ["@Items/Egg"])", "", "TheFeast: Quest: itemRewards wants one of itemRewardCounts for each"},
        {"", R"("extends": "@Story/Steps/Gorm", "children": { "then": {} })", "Step/then: only scripted steps have"},
        {"", R"("components": ["EnteredFarmCondition"], "children": { "Then": {} })", "Step/Then: only scripted"},
        {"", R"("components": ["GiveCurrency"])", "Step: a step is a condition"},
        {"", gift(R"("itemIDsToCreate": [21012])"), "Step/Then: CreateItems wants one of itemLocations"},
        {"", gift(R"("itemIDsToCreate": [7], "addToStorage": true)"), "no item has the uniqueId 7"}};
    for (const auto& [quest, step, mistake] : cases)
    {
        // An empty step leaves out the children altogether, so the mistake must then come from the
        // quest's own fields.
        SCOPED_TRACE(mistake);
        const Json file = Json::parse(R"({ "components": [{ "Quest": {)" + quest + "} }]" +
                                      (step.empty() ? "" : R"(, "children": { "Step": {)" + step + "} }") + "}");
        TemplateReader::Read("Quests/TheFeast", "TheFeast", file);
        EXPECT_THAT(ContentCheck::Run, testing::ThrowsMessage<JsonError>(testing::HasSubstr(mistake)));
    }
}
