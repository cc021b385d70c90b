#pragma once

#include "engine/core/Described.h"
#include "engine/core/JsonReader.h"
#include "params/dlc/remote/ContentCatalog.h"

#include <set>

/// What a downloaded level may be made of. A template can make any class and set its fields, so one that were free to
/// could bring a second save with a folder of its choice, or send the player's token elsewhere.
struct LevelRules
{
    std::set<std::string> components;
    std::vector<std::string> references; // beginnings of the paths of the game's own files

    /// content/DLC/LevelRules.json
    static LevelRules Read();

    // Any thread.
    /// Throws for a text that would hold up or overflow whoever reads it.
    static Json Parse(const std::string& text);
    /// Throws when it is no template, or names something that is neither allowed nor the level's own.
    void Check(const Json& json, const ContentCatalog::Level& level) const;

    DESCRIBE(LevelRules, (), (components, references))

private:
    void CheckValue(const Json& json, const ContentCatalog::Level& level) const;
    void CheckComponents(const Json& list) const;
    void CheckWords(std::string_view text, const ContentCatalog::Level& level) const;
    bool MayReferTo(const std::string& path, const ContentCatalog::Level& level) const;
};
