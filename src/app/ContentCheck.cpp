/*
 * Checks items, quests and item names in tables, and reports mistakes in one of two ways.
 * LookAtAll sets the order of the checks and passes each to a callback: Run calls it directly, so
 * the first exception gets out, while Mistakes catches it, notes its text and goes on. ItemNames
 * is filled first, because the checks of quests and tables look names up in it. Mistakes works in
 * stages, and a later stage runs only if the earlier ones found nothing.
 */
#include "app/ContentCheck.h"

#include "app/ItemNames.h"
#include "app/QuestCheck.h"
#include "engine/content/Content.h"
#include "engine/scene/SceneObject.h"
#include "frame/AppInterface.h"
#include "frame/config/GameConfig.h"
#include "items/model/BaseItemRegistry.h"
#include "params/GeneratedParameterDataLoader.h"
#include "params/ParameterAssetLoader.h"
#include "params/ParameterManager.h"
#include "params/ParameterText.h"
#include "params/validation/ParameterManagerValidator.h"

#include <nlohmann/json.hpp>
#include <regex>

namespace
{
/// Where tables name items, alone or as "Tomato:2".
constexpr struct
{
    // The key of a list of rows in Parameter.json, and a field of these rows. A missing table
    // throws, a row without the field is passed over.
    const char *table, *column;
    bool isNumbered;
} itemColumns[]{{"recipe_info", "ingredients", true},
                {"recipe_info", "yields", true},
                {"recipe_info", "required_discovered_items", false},
                {"recipe_info", "bonus_items", false},
                {"recipe_info", "rare_reward", false},
                {"recipe_info", "trophy_reward", false},
                {"gacha_bucket_info", "items", true},
                {"foreman_task_info", "identifier", false},
                {"pet_info", "food_values", true},
                {"pet_level_info", "reward", true}, // several with a "|" between
                {"compendium_info", "root_item", false}};

// Arrays are entered to any depth, and a string is split at "|": "Tomato:2|Egg:1" gives two
// entries. A cell that is neither throws in get_ref.
void CheckCell(const Json& cell, bool isNumbered, const ItemNames& items)
{
    if (cell.is_array())
        for (const Json& entry : cell)
            CheckCell(entry, isNumbered, items);
    else
        for (const std::string_view entry : ParameterText::Split(cell.get_ref<const std::string&>(), '|'))
        {
            // Without a colon, find gives npos and substr the whole entry, so a name equal to its
            // entry shows below that the number is missing. "Tomato:2" gives "Tomato". Empty names
            // pass both tests.
            const std::string name(entry.substr(0, entry.find(':')));
            if (!name.empty() && !items.HasName(name))
                throw FieldMistake("there is no item " + name);
            if (isNumbered && name == entry && !name.empty())
                throw FieldMistake(fmt::format("{0} lacks its number, like \"{0}:1\"", name));
        }
}

/// Runs one check after the other through `look`. Each may throw a JsonError.
void LookAtAll(const std::function<void(const std::function<void()>&)>& look)
{
    // Items have to be added before the first quest or table is checked, or names that do exist
    // would be reported as unknown.
    ItemNames items;
    for (const std::string& path : Content::List("Items"))
        look([&] { items.Add(path); });
    for (const std::string& path : Content::List("Quests"))
        look([&] { QuestCheck(path, items).Run(); });
    look([&] { QuestCheck("Story/Tutorial", items).Run(); });

    const std::string file = "Tables/Parameter.json";
    const Json tables = Content::ReadJsonFile(file);
    JsonReader reader(JsonReader::Rules::Content, "content/" + file);
    for (const auto& [table, column, isNumbered] : itemColumns)
        for (const Json& row : tables.at(table))
            if (const auto cell = row.find(column); cell != row.end())
            {
                // Gives a place such as "recipe_info.Soup.yields". A row without an identifier
                // leaves the middle empty.
                const auto nameOf = [&] { return fmt::format("{}.{}.{}", table, row.value("identifier", ""), column); };
                look([&] { reader.Check([&] { CheckCell(*cell, isNumbered, items); }, nameOf); });
            }
}

/// What the tables' own validators find, without the marks that colour it.
std::vector<std::string> MistakesOfTables()
{
    // They look for items and quests as in a developer's game.
    AppInterface::Config = &Content::Asset<GameConfig>("Config/Development");
    // The configuration and the registry are set up before the tables are loaded and validated.
    // Config and ParameterManager stay set after the return, so this is no check to run beside a
    // game in progress.
    SceneObject::Create("Items").Add<BaseItemRegistry>();
    const auto tables = std::make_shared<ParameterManager>();
    AppInterface::ParameterManager = tables;
    ParameterAssetLoaderProvider::CreateParameterAssetLoader()->LoadData(*tables, GeneratedParameterDataLoader());
    ValidationErrors errors;
    ParameterManagerValidator(ParameterManagerValidator::SearchProjectAndConstructAllParameterValidators())
        .IsValidParameterManager(*tables, errors);
    std::vector<std::string> mistakes;
    for (const auto& [table, messages] : errors)
        for (const std::string& message : messages)
            mistakes.push_back("content/Tables/Parameter.json: " +
                               std::regex_replace(message, std::regex("<[^>]*>"), ""));
    return mistakes;
}
}

void ContentCheck::Run()
{
    LookAtAll([](const auto& check) { check(); });
}

std::vector<std::string> ContentCheck::Mistakes()
{
    std::vector<std::string> mistakes;
    const auto look = [&](const auto& check)
    {
        try
        {
            check();
        }
        catch (const std::exception& mistake)
        {
            // Compared by text, so one mistake met in several checks is listed once, in the order
            // of finding.
            if (std::ranges::find(mistakes, mistake.what()) == mistakes.end())
                mistakes.emplace_back(mistake.what());
        }
    };
    // Left out of this first pass over the files. Parameter.json is read by LookAtAll instead.
    const std::vector<std::string> otherFormats{"DLC/", "Tables/"};
    for (const std::string& path : Content::List(""))
        if (std::ranges::none_of(otherFormats, [&](const auto& folder) { return path.starts_with(folder); }))
            look([&] { Content::Find(path); });
    if (mistakes.empty()) // or what can't be read would be missed again
        LookAtAll(look);
    // The validators load the whole tables, so they run last, and only if no mistake has turned up
    // before.
    return mistakes.empty() ? MistakesOfTables() : mistakes;
}
