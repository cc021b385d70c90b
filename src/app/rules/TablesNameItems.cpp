/*
 * Checks that the items named in the parameter tables exist, and that they have a number where the
 * column wants one. itemColumns says where to look, EntriesOf splits a cell into its entries, and
 * the rule compares each with the names of all items.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "items/model/BaseItemScript.h"
#include "params/ParameterText.h"

#include <nlohmann/json.hpp>

namespace
{
/// Where tables name items, alone or as "Tomato:2".
constexpr struct
{
    // Where isNumbered is false, a number is not asked for, but one that is there isn't reported
    // either.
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
                {"pet_level_info", "reward", true},
                {"compendium_info", "root_item", false}};

/// Also those of lists, and with a "|" between.
std::vector<std::string> EntriesOf(const Json& cell)
{
    // A single cell is wrapped in a list, so both forms take the same loop: "Tomato:2|Salt:1"
    // gives two entries, and an empty text gives none. Each part must be a string, or get_ref
    // throws.
    std::vector<std::string> entries;
    for (const Json& part : cell.is_array() ? cell : Json::array({cell}))
        for (const std::string_view entry : ParameterText::Split(part.get_ref<const std::string&>(), '|'))
            if (!entry.empty())
                entries.emplace_back(entry);
    return entries;
}
}

void Rules::TablesNameItems(Mistakes& mistakes)
{
    std::set<std::string> known;
    for (const auto& [path, item] : ContentFiles::Items())
        known.insert(item->Name());
    const std::string file = "Tables/Parameter";
    const Json tables = Content::ReadJsonFile(file + ".json");
    // A table that is missing altogether throws at at(), while a row without the column simply has
    // no entries.
    for (const auto& [table, column, isNumbered] : itemColumns)
        for (const Json& row : tables.at(table))
            for (const std::string& entry : EntriesOf(row.value(column, Json::array())))
            {
                const std::string place = fmt::format("{}.{}.{}", table, row.value("identifier", ""), column);
                // "Tomato:2" gives "Tomato". Without a colon, find gives npos and the whole entry
                // is the name, so name == entry below means that the number is lacking.
                const std::string name = entry.substr(0, entry.find(':'));
                if (!known.contains(name))
                    mistakes.Add(file, fmt::format("{}: there is no item {}", place, name));
                else if (isNumbered && name == entry)
                    mistakes.Add(file, fmt::format("{0}: {1} lacks its number, like \"{1}:1\"", place, name));
            }
}
