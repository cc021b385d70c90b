#include "app/rules/texts/SourceTexts.h"

#include "engine/content/Content.h"
#include "engine/core/Files.h"

#include <boost/algorithm/string/replace.hpp>

namespace
{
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
    std::error_code missing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(house / "src", missing))
    {
        const std::string file = entry.path().lexically_relative(house).generic_string();
        if (!entry.is_regular_file() || !IsForPlayers(file))
            continue;
        const std::string source = Files::Read(entry).value_or("");
        AddLiterals(source, file);
        AddFields(source);
    }
    fields.erase("text"); // a label's may be a stand-in: Localize_Text says which are not
}

void SourceTexts::AddLiterals(const std::string& source, const std::string& file)
{
    const auto marks = {"GetLocalizedString(", "Localized(", "QuestionWindow(", "AlertWindow(", "_Text =", "_Title ="};
    ForEachMark(source, marks,
                [&](std::size_t at)
                {
                    do
                    {
                        std::string text; // in one piece, though it may be broken over lines
                        while (source[at = source.find_first_not_of(" \n", at)] == '"')
                        {
                            const std::size_t end = source.find('"', at + 1);
                            text += source.substr(at + 1, end - at - 1);
                            at = end + 1;
                        }
                        texts.emplace(boost::replace_all_copy(text, "\\n", "\n"), file);
                    } while (source[at++] == ',');
                });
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
                    fields.insert(argument.substr(argument.find_last_of(".>") + 1));
                });
}
