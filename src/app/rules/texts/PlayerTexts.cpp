/*
 * Gathers the English texts that a player can meet into one map from text to place. The literals
 * of the sources go in first, then the fields and components of the content files, then the
 * tables, and the first place found for a text is kept. SourceTexts comes before the content
 * because it tells which fields are translated.
 */
#include "app/rules/texts/PlayerTexts.h"

#include "app/rules/ContentFiles.h"
#include "app/rules/Mistakes.h"
#include "app/rules/texts/SourceTexts.h"
#include "engine/content/Content.h"
#include "engine/ui/Label.h"
#include "quests/conditions/TutorialCondition.h"
#include "quests/tutorial/TutorialStep.h"
#include "ui/binding/Localize_Text.h"

#include <nlohmann/json.hpp>

namespace
{
bool IsSeenByPlayers(const std::string& path)
{
    return !path.starts_with("Developers/") && !path.starts_with("Demo/");
}

/// No reference or colour, and more than placeholders and pictures.
bool HasWords(const std::string& text)
{
    int letters = 0, depth = 0;
    for (const char c : text)
    {
        // Depth is above 0 inside <> and {}, so tags and placeholders count no letters:
        // "<b>{0}</b>" has none, "{0} x" has one, and "Hi {0}" has two, which is enough.
        depth += (c == '<' || c == '{') - (c == '>' || c == '}');
        letters += depth == 0 && std::isalpha(static_cast<unsigned char>(c));
    }
    return letters > 1 && !text.starts_with('@') && !text.starts_with('#');
}

/// Of a place like "/children/Hello/overrideText/0", which lies in a list, "overrideText".
std::string FieldAt(std::string place)
{
    // Drops index after index, so "/lines/2/0" gives "lines".
    while (std::isdigit(static_cast<unsigned char>(place.back())))
        place.resize(place.rfind('/'));
    return place.substr(place.rfind('/') + 1);
}
}

PlayerTexts::PlayerTexts()
{
    const SourceTexts sources;
    _places = sources.texts;
    for (const std::string& path : ContentFiles::All())
    {
        if (!IsSeenByPlayers(path))
            continue;
        AddFields(path, sources.fields);
        if (const SceneObject* root = Content::FindTemplate(path))
            AddTemplate(path, *root);
    }
    AddTables();
    // Labels and source arguments that are no literals may leave an empty text, so it goes once
    // all is collected.
    _places.erase("");
    _places.erase("Gorm's truck"); // a film's note for designers
}

void PlayerTexts::AddFields(const std::string& path, const std::set<std::string>& fields)
{
    // Flattened, each value stands under its whole path, so nested fields need no recursion. It
    // has a name because items() refers to it.
    const Json file = Content::ReadJsonFile(path + ".json").flatten();
    for (const auto& [place, value] : file.items())
        if (value.is_string() && fields.contains(FieldAt(place)) && HasWords(value.get_ref<const std::string&>()))
            _places.emplace(value, fmt::format("content/{}.json: {}", path, FieldAt(place)));
}

void PlayerTexts::AddTemplate(const std::string& path, const SceneObject& root)
{
    const auto add = [&](const Component& owner, const std::string& text)
    {
        if (!_places.contains(text))
            _places[text] = Mistakes::Place(path, owner.Object());
    };
    // A label's own text counts only when its key is empty.
    for (const auto* text : root.FindAllBelow<Localize_Text>())
        add(*text, text->_localizationKey.empty() ? text->_text->text : text->_localizationKey);
    for (const auto* condition : root.FindAllBelow<TutorialCondition>())
        add(*condition, condition->customDescription);
    for (const auto* step : root.FindAllBelow<TutorialStep>())
        for (const std::string& text : step->overrideText)
            add(*step, text);
}

void PlayerTexts::AddTables()
{
    const Json tables = Content::ReadJsonFile("Tables/Parameter.json");
    // In the notification table each string counts, elsewhere only the signature dish effect and
    // columns ending in "name".
    for (const auto& [table, rows] : tables.items())
        for (const Json& row : rows)
            for (const auto& [column, text] : row.items())
                if (text.is_string() && (table == "local_notification_parameters" ||
                                         column == "signature_dish_effect" || column.ends_with("name")))
                    _places.emplace(text, fmt::format("content/Tables/Parameter.json: {}.{}.{}", table,
                                                      row.value("identifier", ""), column));
}
