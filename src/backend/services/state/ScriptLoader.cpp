/*
 * Fills a cache of script texts at construction, first from the catalogue's lines and then from
 * the three bootstrap modules; later reads come from that cache. Storing and looking up both go
 * through PathToUse, so either spelling of a name finds its module.
 */
#include "backend/services/state/ScriptLoader.h"

#include "engine/content/Content.h"

#include <boost/algorithm/string/erase.hpp>
#include <boost/algorithm/string/replace.hpp>
#include <sstream>
#include <stdexcept>

ScriptLoader::ScriptLoader()
    : ScriptLoader([](const std::string& file) { return Content::ReadFile("Scripts/" + file); })
{
}

ScriptLoader::ScriptLoader(const Read& read)
{
    std::istringstream catalogue(read("QSScriptsCatalog.txt").value_or(""));
    for (std::string line; std::getline(catalogue, line);)
        LoadScript(read, line);
    for (const char* bootstrap : {"QSRuntime/require.js", "QSRuntime/futures.js", "QSRuntime/timers.js"})
        LoadScript(read, bootstrap);
}

void ScriptLoader::LoadScript(const Read& read, const std::string& entry)
{
    const std::string path = PathToUse(entry);
    // Emplace refuses a path that is there already, so a module named twice is listed once, at its
    // first place.
    if (auto text = read(path); text && _fileContentCache.emplace(path, std::move(*text)).second)
        _modules.push_back(path);
}

const std::string& ScriptLoader::ReadFile(const std::string& path) const
{
    const auto found = _fileContentCache.find(PathToUse(path));
    if (found == _fileContentCache.end())
        throw std::out_of_range("There is no script module " + path);
    return found->second;
}

std::string ScriptLoader::PathToUse(std::string path)
{
    boost::erase_all(path, ".cjs");
    boost::replace_all(path, ".js.txt", ".js");
    return path;
}
