/*
 * Reads the game's sources as plain text and finds what is translated by searching for a few
 * marks. A first pass over the files collects the literals in translating calls and the names of
 * the fields passed to them; a second takes the default values of just those fields.
 */
#include "app/rules/texts/SourceTexts.h"

#include "engine/content/Content.h"
#include "engine/core/Files.h"

#include <boost/algorithm/string/replace.hpp>

namespace
{
// The rules are left out because the marks written in this file would be found as calls.
bool IsForPlayers(const std::string& file)
{
    return !file.starts_with("src/devtools/") && !file.starts_with("src/app/rules/");
}

/// Calls `look` with the place behind each mark.
template<class Look>
void ForEachMark(const std::string& source, std::initializer_list<const char*> marks, Look look)
{
    for (const std::string mark : marks)
        for (std::size_t at = source.find(mark); at != source.npos; at = source.find(mark, at + 1))
            look(at + mark.size());
}
}

SourceTexts::SourceTexts()
{
    const std::filesystem::path house = Content::Folder().parent_path();
    std::map<std::string, std::string> sources; // by their files
    // With an error code, a missing folder gives an empty walk instead of an exception.
    std::error_code missing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(house / "src", missing))
    {
        const std::string file = entry.path().lexically_relative(house).generic_string();
        if (!entry.is_regular_file() || !IsForPlayers(file))
            continue;
        const std::string& source = sources[file] = Files::Read(entry).value_or("");
        AddLiterals(source, file);
        AddFields(source);
    }
    fields.erase("text"); // a label's may be a stand-in: Localize_Text says which are not
    fields.erase("key");  // how the translation itself calls it
    fields.insert({"additionalObtainingText", "competitionName", "customRepairVerb", "dishName", "fakeUserNames",
                   "instructionText", "judgeName", "lines", "newLevelTitle",
                   "overrideDisplayName"}); // translated in a loop or by a view
    // Needs the finished fields, since a file may declare a field that only a later file
    // translates.
    for (const auto& [file, source] : sources)
        AddDefaults(source, file);
}

void SourceTexts::AddLiterals(const std::string& source, const std::string& file)
{
    // Marks match inside longer names, too, so "QuestionWindow(" also finds ShowQuestionWindow(.
    const auto marks = {"GetLocalizedString(", "Localized(", "QuestionWindow(", "AlertWindow("};
    ForEachMark(source, marks, [&](std::size_t at) { AddTexts(source, at, file); });
}

/// What a translated name holds from the beginning: `std::string greeting = "Hello!";`
void SourceTexts::AddDefaults(const std::string& source, const std::string& file)
{
    ForEachMark(source, {"std::string ", "const char* "},
                [&](std::size_t at)
                {
                    // Where a declaration has no default, the next " =" lies further on, and the
                    // piece up to it is no field's name.
                    const std::size_t end = source.find(" =", at);
                    if (end != source.npos && fields.contains(source.substr(at, end - at)))
                        AddTexts(source, end + 2, file);
                });
}

void SourceTexts::AddTexts(const std::string& source, std::size_t at, const std::string& file)
{
    // Goes on after each comma until an argument is no literal: from "Hello", name, "Bye" it takes
    // "Hello", then an empty text for name, and stops.
    do
    {
        std::string text; // in one piece, though it may be broken over lines
        while (source[at = source.find_first_not_of(" \n", at)] == '"')
        {
            const std::size_t end = source.find('"', at + 1);
            text += source.substr(at + 1, end - at - 1);
            at = end + 1;
        }
        // In the source a line break is a backslash and an n; the running game has the real one.
        texts.emplace(boost::replace_all_copy(text, "\\n", "\n"), file);
    } while (source[at++] == ',');
}

void SourceTexts::AddFields(const std::string& source)
{
    ForEachMark(source, {"GetLocalizedString(", "Localized("},
                [&](std::size_t at)
                {
                    at = source.find_first_not_of(" \n", at);
                    std::size_t end = at;
                    while (std::isalnum(static_cast<unsigned char>(source[end])) || std::strchr("_.->", source[end]))
                        ++end;
                    const std::string argument = source.substr(at, end - at);
                    // Both guest.greeting and guest->greeting give "greeting". A plain name has no
                    // separator, and npos + 1 is 0, so it stays whole.
                    fields.insert(argument.substr(argument.find_last_of(".>") + 1));
                });
}
