/*
 * Compares the texts that PlayerTexts collects with the translation tables of each language but
 * the first. A text held twice within one language is a mistake at the later table, and a text
 * that no table of the language holds is reported with the place where it stands.
 */
#include "app/rules/Rules.h"
#include "app/rules/texts/PlayerTexts.h"
#include "engine/content/Content.h"
#include "ui/binding/texts/TextTables.h"

#include <nlohmann/json.hpp>

/// Into each language, and once.
void Rules::TextsAreTranslated(Mistakes& mistakes)
{
    const PlayerTexts texts;
    const auto& languages = Content::Asset<TextLanguages>("Texts/Languages").languages;
    for (std::size_t i = 1; i < languages.size(); ++i) // the first one is that of the keys
    {
        const std::string folder = "Texts/" + languages[i].code;
        // Begins empty for each language, so that only tables of the same language can clash.
        std::map<std::string, std::string> known;
        for (const std::string& path : Content::List(folder))
            if (const auto* table = Content::FindAsset<TextTable>(path))
                for (const auto& [text, translation] : table->texts)
                    if (const auto [other, isNew] = known.emplace(text, path); !isNew)
                        mistakes.Add(path, fmt::format("{} has {} already", other->second, Json(text).dump()));
        for (const auto& [text, place] : texts.Places())
            if (!known.contains(text))
                mistakes.AddLine(fmt::format("{}: content/{} lacks {}", place, folder, Json(text).dump()));
    }
}
