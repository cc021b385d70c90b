/*
 * Compares the script folder with its catalogue both ways, and reports scripts that aren't listed
 * and names that have no script.
 */
#include "app/rules/Rules.h"
#include "engine/content/Content.h"

#include <sstream>

/// The script engine loads what stands there.
void Rules::ScriptsAreInTheCatalogue(Mistakes& mistakes)
{
    const std::string folder = "Scripts/", catalogue = folder + "QSScriptsCatalog.txt";
    std::set<std::string> listed;
    // A catalogue that can't be read counts as empty, so every script is then reported as missing.
    std::istringstream lines(Content::ReadFile(catalogue).value_or(""));
    for (std::string line; std::getline(lines, line);)
        listed.insert(line);
    // erase strikes off each name that has its file, so what is left in listed afterwards has
    // none.
    for (const std::string& file : Content::ListFiles(folder))
        if (file.ends_with(".js") && listed.erase(file.substr(folder.size())) == 0)
            mistakes.AddLine(fmt::format("content/{}: {} is missing", catalogue, file.substr(folder.size())));
    for (const std::string& name : listed)
        mistakes.AddLine(fmt::format("content/{}: there is no {}", catalogue, name));
}
