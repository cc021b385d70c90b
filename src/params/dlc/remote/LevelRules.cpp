/*
 * Decides whether the JSON of a downloaded level may be used, by lists of allowed components and
 * path beginnings that come from the game's own content. Parse comes first and bounds nesting and
 * names; Check then walks the result, and CheckValue sends each string and key to CheckWords.
 * Whatever isn't allowed ends in an exception, so a caller that gets past Check has seen the whole
 * file pass.
 */
#include "params/dlc/remote/LevelRules.h"

#include "engine/content/Content.h"
#include "engine/core/Types.h"
#include "params/ParameterText.h"

REGISTER_TYPE(LevelRules)

namespace
{
[[noreturn]] void RefuseToName(std::string_view what)
{
    throw std::runtime_error(fmt::format("A level may not name {}", what));
}

}

LevelRules LevelRules::Read()
{
    return FromJson<LevelRules>(Content::ReadJsonFile("DLC/LevelRules.json"), JsonReader::Rules::Content);
}

Json LevelRules::Parse(const std::string& text)
{
    // Called by the parser as it goes, so a file over the limits is given up midway. Names are
    // counted over the whole file, not for each object.
    const auto isHarmless = [names = 0](int depth, Json::parse_event_t event, Json&) mutable
    {
        constexpr int deepest = 100;      // who walks it must not run out of stack
        constexpr int mostNames = 20'000; // each is compared with all before it
        names += event == Json::parse_event_t::key;
        if (depth > deepest || names > mostNames)
            throw std::runtime_error("A file of the level is nested too deeply or has too many names");
        return true;
    };
    return Json::parse(text, isHarmless, true, true);
}

void LevelRules::Check(const Json& json, const ContentCatalog::Level& level) const
{
    for (const auto& [key, value] : json.items())
        if (std::isupper(static_cast<unsigned char>(key[0]))) // the class of an asset
            RefuseToName(key);
    CheckValue(json, level);
}

// Calls itself once for each level of nesting, and so relies on the depth that Parse allows.
void LevelRules::CheckValue(const Json& json, const ContentCatalog::Level& level) const
{
    if (json.is_string())
        CheckWords(json.get_ref<const std::string&>(), level);
    if (!json.is_structured())
        return;
    // An array gives its indexes as keys, so one loop serves arrays and objects.
    for (const auto& [key, value] : json.items())
    {
        if (key == "components")
            CheckComponents(value);
        if (key == "extends" && !MayReferTo(value.get<std::string>().substr(1), level)) // always a file, even "@./"
            RefuseToName(value.get<std::string>());
        CheckWords(key, level);
        CheckValue(value, level);
    }
}

void LevelRules::CheckComponents(const Json& list) const
{
    for (const Json& entry : list)
    {
        const bool hasFields = entry.is_object() && entry.size() == 1;
        // An entry is a bare name or an object with the name as its only key; with anything else,
        // get throws.
        const std::string name = hasFields ? entry.begin().key() : entry.get<std::string>();
        if (!components.contains(name))
            RefuseToName(name);
    }
}

/// Word by word, since an authored call has references among its words. It may only call what is the level's own.
void LevelRules::CheckWords(std::string_view text, const ContentCatalog::Level& level) const
{
    for (const std::string_view word : ParameterText::Split(text, ' '))
    {
        if (word.starts_with("@.") || word.starts_with("@/")) // an object of the same template
            continue;
        const bool climbs = word.find("../") != word.npos;
        // The first word of several is the one called: "@A/B Open" is refused whatever A/B is,
        // while "@A/B" alone passes if MayReferTo allows it.
        const bool isCalled = word.data() == text.data() && word.size() < text.size();
        if (climbs || (word.starts_with('@') && (isCalled || !MayReferTo(std::string(word.substr(1)), level))))
            RefuseToName(word);
    }
}

// The allowed beginnings are compared as plain text: "Props/Bo" admits both "Props/Boat" and
// "Props/Box", so a folder needs its closing slash. A level's own file must match whole, with
// ".json" added.
bool LevelRules::MayReferTo(const std::string& path, const ContentCatalog::Level& level) const
{
    return std::ranges::any_of(references, [&](const std::string& allowed) { return path.starts_with(allowed); }) ||
           std::ranges::any_of(level.files, [&](const auto& file) { return file.path == path + ".json"; });
}
