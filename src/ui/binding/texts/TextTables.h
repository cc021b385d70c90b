#pragma once

#include "engine/content/DataAsset.h"

#include <map>
#include <string>
#include <unordered_map>
#include <vector>

/// The languages of the game, authored in content/Texts/Languages.json. The first one is that of the keys.
class TextLanguages : public DataAsset
{
public:
    struct Language
    {
        std::string name; // as its speakers call it
        std::string code;

        DESCRIBE(Language, (), (name, code))
    };
    std::vector<Language> languages;

    DESCRIBE(TextLanguages, (DataAsset), (languages))
};

/// Translations of one feature's texts; any number of files below content/Texts/<code>.
class TextTable : public DataAsset
{
public:
    std::map<std::string, std::string> texts;

    DESCRIBE(TextTable, (DataAsset), (texts))
};

/// All translations into the selected language.
class TextTables
{
public:
    /// The player's language on this device, when the game speaks it, else the first one.
    static std::string DeviceLanguage(const std::vector<TextLanguages::Language>& languages);

    void Select(const std::string& code);
    /// The key itself when there is no translation.
    const std::string& Find(const std::string& key) const;

private:
    std::unordered_map<std::string, std::string> _texts;
};
