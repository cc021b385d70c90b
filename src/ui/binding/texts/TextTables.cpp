/*
 * Chooses a language code from the environment and keeps the selected language's texts in one map.
 * Until Select has filled it, Find returns each key as it came.
 */
#include "ui/binding/texts/TextTables.h"

#include "engine/content/Content.h"
#include "engine/core/Types.h"

#include <cstdlib>

REGISTER_TYPE(TextLanguages)
REGISTER_TYPE(TextLanguages::Language)
REGISTER_TYPE(TextTable)

std::string TextTables::DeviceLanguage(const std::vector<TextLanguages::Language>& languages)
{
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(variable); value && *value)
        {
            for (const auto& language : languages)
                if (std::string_view(value).starts_with(language.code))
                    return language.code;
            // The first variable that is set decides, even if its language isn't offered.
            break;
        }
    return languages.empty() ? std::string() : languages.front().code;
}

void TextTables::Select(const std::string& code)
{
    _texts.clear();
    // For a key in several tables, insert keeps the first text.
    for (const TextTable* table : Content::AllAssets<TextTable>("Texts/" + code))
        _texts.insert(table->texts.begin(), table->texts.end());
}

const std::string& TextTables::Find(const std::string& key) const
{
    // On a miss the result refers to the argument, which must outlive it.
    const auto found = _texts.find(key);
    return found == _texts.end() ? key : found->second;
}
