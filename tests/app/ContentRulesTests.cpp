/*
 * Holds the game's content to its rules and tests the check itself. The content as it stands must
 * show no mistake. Then a copy is spoiled with small faulty files, the game is run beside it with
 * --check, and its error output must equal the expected lines. The last test stays in this
 * process: it replaces one quest's template in memory and expects ContentCheck::Run to throw with
 * a fitting message.
 */
#include "app/rules/ContentCheck.h"
#include "backend/sdk/util/system/Process.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/TemplateReader.h"
#include "engine/core/Files.h"

#include <boost/algorithm/string/replace.hpp>
#include <nlohmann/json.hpp>

namespace
{
class ContentRules : public testing::Test
{
protected:
    // Runs after a failed test as well, so the next one doesn't begin with this one's engine.
    ~ContentRules() override { Engine::Reset(); }
};

/// A copy of the game's content beside a game of its own.
class OtherHouse
{
public:
    OtherHouse()
    {
        namespace fs = std::filesystem;
        // Leftovers of a run that broke off would make the copy fail, since it doesn't overwrite
        // existing files.
        fs::remove_all(_folder);
        fs::create_directories(_folder);
        fs::copy(Content::Folder(), _folder / "content", fs::copy_options::recursive);
        // Unlike a symbolic link, a hard link doesn't lead back to the build folder when the
        // program asks for its own path. It needs both places on one file system, which holds as
        // the folder lies within the build.
        fs::create_hard_link(_build / "src/fenwoble", _folder / "fenwoble");
    }
    ~OtherHouse() { std::filesystem::remove_all(_folder); }

    void Write(const std::string& file, const std::string& text) const { Files::Write(_folder / file, text); }

    /// What `fenwoble --check` tells there.
    std::set<std::string> Mistakes() const
    {
        // The check tells its mistakes on standard error. In a set their order doesn't matter, and
        // a line told twice counts once.
        std::istringstream output(Morvo::RunProcess({_folder / "fenwoble", {"--check"}}).standardError);
        std::set<std::string> lines;
        for (std::string line; std::getline(output, line);)
            lines.insert(line);
        return lines;
    }

private:
    // From build/tests/program the two steps up lead to build. It must stand before _folder,
    // because members are initialised in the order of their declaration.
    const Files::Path _build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    const Files::Path _folder = _build / "tests/other house";
};

/// An item that keeps all rules but those that its own fields break.
std::string Item(const std::string& fields, const std::string& kind = "Resource", const std::string& icon = "🍅")
{
    // Counts on through all calls, so that no two items share an id by accident: the first gets
    // 990001.
    static int id = 990000;
    // The fields come after uniqueId and displayName, and of two equal keys the later one wins. So
    // a case can override them, as with "uniqueId": 0. Doubled braces are single ones in the
    // result.
    return fmt::format(R"({{ "extends": "@ItemKinds/{}", "components": [
                             {{ "BaseItemScript": {{ "uniqueId": {}, "displayName": "Tomato", {} }} }},
                             {{ "BaseItemRendererScript": {{ "iconSprite": "{}" }} }}] }})",
                       kind, ++id, fields, icon);
}

// The step is a whole JSON object with its own braces; the quest around it stays the same, so the
// step is what a case tests.
std::string Quest(const std::string& step)
{
    return R"({ "extends": "@Story/Quest", "components": [{ "Quest": { "displayName": "Eggs" } }],
                "children": { "Step": )" +
           step + "} }";
}
}

TEST_F(ContentRules, AreKept)
{
    // One failure for each mistake, so a single run lists them all.
    for (const std::string& mistake : ContentCheck::FindMistakes())
        ADD_FAILURE() << mistake;
}

TEST_F(ContentRules, TellEachMistakeWithItsPlace)
{
    const struct
    {
        // An empty mistake means that no line is expected under the file's own name. Unseen2 only
        // inherits the picture that Unseen is already blamed for, Moss2 is there for Moss to merge
        // into but has a mistake of its own, and what is wrong with Pan and Secret.js is told of
        // the table and the catalog.
        std::string file, text, mistake;
    } cases[] = {
        {"Items/Kindless.json",
         R"({ "components": [{ "BaseItemScript": { "uniqueId": 7, "displayName": "Tomato" } },
                             { "BaseItemRendererScript": { "iconSprite": "🍅" } }] })",
         "this is no item, since it extends none of @ItemKinds"},
        {"Items/Unnumbered.json", Item(R"("uniqueId": 0)"), "BaseItemScript lacks its uniqueId"},
        {"Items/Twin.json", Item(R"("uniqueId": 21012)"), "Items/Tomato has the uniqueId 21012 already"},
        {"Items/Zoo/Tomato.json", Item(R"("goldCost": 1)"), "Items/Tomato has this name already"},
        {"Items/Tasteless.json", Item(R"("flavors": ["Sweet"])"),
         "BaseItemScript: flavors wants one of flavorPoints for each"},
        {"Items/Nameless.json", Item(R"("displayName": "")"), "BaseItemScript lacks its displayName"},
        {"Items/Faceless.json", Item(R"("goldCost": 1)", "Resource", ""),
         "BaseItemRendererScript lacks its iconSprite"},
        {"Items/Unseen.json", Item(R"("goldCost": 1)", "Resource", "Nothing"),
         "Unseen: there is no picture \"Nothing\""},
        {"Items/Unseen2.json",
         R"({ "extends": "@Items/Unseen", "components": [{ "BaseItemScript": { "uniqueId": 9 } }] })", ""},
        {"Items/Snake.json", Item(R"("nextMergeItem": "@Items/Snake")"),
         "nextMergeItem leads round in a circle, over Snake"},
        {"Items/Rock.json", Item(R"("isDraggable": false, "nextMergeItem": "@Items/Tomato")"),
         "it can't be merged, since nobody can drag it"},
        {"Items/Wall.json", Item(R"("isWalkable": false)"), "what isDraggable must be isWalkable, too"},
        {"Items/Moss.json", Item(R"("isTransportable": false, "nextMergeItem": "@Items/Moss2")"), ""},
        {"Items/Moss2.json", Item(R"("isTransportable": false)"),
         "it never comes home from a journey: it wants isTransportable or instantTransport"},
        {"Items/Cup.json",
         R"({ "extends": "@Items/RibbonCrown",
              "components": [{ "BaseItemScript": { "uniqueId": 8, "isSafeToDelete": true } }] })",
         "a trophy must not be isSafeToDelete"},
        {"Items/Pan.json", Item(R"("goldCost": 1)", "Appliance"), ""},
        {"Items/Mute.json", Item(R"("itemDescription": "Nobody has translated this.")"),
         "itemDescription: content/Texts/de lacks \"Nobody has translated this.\""},
        {"Quests/Once.json", Quest(R"({ "components": [{ "TradeWithNPCCondition": {} }] })"),
         "Step: TradeWithNPCCondition: it wants onlyCustomers or includeExisting, or who has done it before its turn "
         "is stuck"},
        {"Quests/Unseen.json", Quest(R"({ "components": [{ "OpenWindowCondition": { "customIcon": "Nothing" } }] })"),
         "Unseen/Step: there is no picture \"Nothing\""},
        {"Reputations/Unseen.json", R"({ "Reputation": { "iconSprite": "Nothing" } })",
         "there is no picture \"Nothing\""},
        {"Quests/Blind.json", Quest(R"({ "extends": "@Story/Steps/Gorm", "children": { "While": {
                    "components": [{ "SpawnTappyHands": { "targetItemClass": "@Items/Stall" } }] } } })"),
         "Step: a lesson with a targetItemClass wants itemPrefabToLookAt, too"},
        {"MenuPrefabs/Nothing.json", "{}", "a window wants one menu component, like DefaultMenu"},
        {"Store/Packs/Secret.json", R"({ "PurchasablePack": { "cost": { "costType": "IAP", "skuCost": "secret" } } })",
         "Store/ProductCatalog.json has no \"secret\""},
        {"Texts/de/More.json", R"({ "TextTable": { "texts": { "Tomato": "Tomate" } } })",
         "Texts/de/Items has \"Tomato\" already"},
        {"Scripts/Secret.js", "", ""}};
    const OtherHouse house;
    // These mistakes are told of a file other than the one that causes them, or come from the two
    // files written after the loop.
    std::set<std::string> expected{
        "content/Scripts/QSScriptsCatalog.txt: Secret.js is missing",
        "content/Tables/Parameter.json: Pan-ApplianceScript doesn't have recipeSetIdentifiers set.",
        "content/Tables/Parameter.json: recipe_info.TomatoSoup.yields: there is no item Soap",
        "src/Guest.cpp: content/Texts/de lacks \"Nobody has translated this, either.\""};
    for (const auto& [file, text, mistake] : cases)
    {
        house.Write("content/" + file, text);
        // Items/Unnumbered.json, for example, gives "content/Items/Unnumbered.json: BaseItemScript
        // lacks its uniqueId".
        if (!mistake.empty())
            expected.insert(fmt::format("content/{}: {}", file, mistake));
    }
    // The table is the game's own but for one yield, which now names an item that doesn't exist.
    // Without "TomatoSoup:1" in it nothing would change, and the expected line would be missing.
    house.Write("content/Tables/Parameter.json",
                boost::replace_all_copy(*Content::ReadFile("Tables/Parameter.json"), "\"TomatoSoup:1\"", "\"Soap:1\""));
    // Only the literal can be looked up among the translations. The call with a variable stands
    // beside it to show that it brings no line.
    house.Write("src/Guest.cpp",
                R"(Say(Localized("Nobody has translated this, either.") + Localized(itemDescription));)");
    // A line too many fails as well as a missing one, so a mistake in the game's own content would
    // show up here, too.
    EXPECT_THAT(house.Mistakes(), testing::UnorderedElementsAreArray(expected));
}

TEST_F(ContentRules, AQuestsMistakeIsToldBeforeTheGameBegins)
{
    // Gives the inside of a step, without the outer braces, which the loop adds.
    const auto gift = [](const std::string& fields)
    {
        return R"("extends": "@Story/Steps/Gorm", "children": { "Then": { "components": [{ "CreateItems": {)" + fields +
               "} }] } }";
    };
    const struct
    {
        // An empty quest or step is left without a fault of its own, so that the other one causes
        // the message. The mistake need only be a part of it.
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
        // All rounds fail at the same place in the code; this names the case.
        SCOPED_TRACE(mistake);
        // With an empty step the quest gets no children of its own at all, rather than an empty
        // Step, which could be a mistake in itself.
        const Json file = Json::parse(R"({ "components": [{ "Quest": {)" + quest + "} }]" +
                                      (step.empty() ? "" : R"(, "children": { "Step": {)" + step + "} }") + "}");
        // Each round reads under the same name, so the new quest takes the place of the one before
        // and its mistake doesn't linger.
        TemplateReader::Read("Quests/TheFeast", "TheFeast", file);
        // Run is handed over uncalled, because the matcher has to call it to catch what it throws.
        // Another type of exception fails the test even if its text fits.
        EXPECT_THAT(ContentCheck::Run, testing::ThrowsMessage<JsonError>(testing::HasSubstr(mistake)));
    }
}
