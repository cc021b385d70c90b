#pragma once

#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

/// The texts of the action scripts, read once. content/Scripts/QSScriptsCatalog.txt names the modules, one a line.
class ScriptLoader
{
public:
    using Read = std::function<std::optional<std::string>(const std::string& file)>;

    ScriptLoader();
    /// With the files of another place, for tests.
    explicit ScriptLoader(const Read& read);

    /// In the order of the catalogue. What it names but nobody has is left out.
    const std::vector<std::string>& Modules() const { return _modules; }
    bool FileExists(const std::string& path) const { return _fileContentCache.contains(PathToUse(path)); }
    const std::string& ReadFile(const std::string& path) const;

    /// A module's name. The catalogue may also give its name as a text resource: "Folder/Module.js.txt".
    static std::string PathToUse(std::string path);

private:
    void LoadScript(const Read& read, const std::string& entry);

    std::vector<std::string> _modules;
    std::unordered_map<std::string, std::string> _fileContentCache;
};
