/*
 * Finds resources by path, reads them from JSON on first use and keeps them. Find looks in the
 * kept ones, then in the game's folder, then in the mounted folders, and makes an asset or hands
 * the JSON to TemplateReader. The map of resources owns what it holds, so pointers to an entry end
 * with Remove, Unmount or UnloadAll.
 */
#include "engine/content/Content.h"

#include "engine/content/TemplateReader.h"
#include "engine/core/Files.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(DataAsset)

namespace
{
std::unordered_map<std::string, std::unique_ptr<Referable>> resources;
std::map<std::filesystem::path, std::vector<std::string>> mounted; // with the resources that each has given

Json ParseJsonFile(const std::filesystem::path& folder, const std::string& file)
{
    const auto text = Files::Read(folder / file);
    if (!text)
        throw JsonError("content/" + file + ": there is no such file");
    try
    {
        // No callback, exceptions on, and comments in the file are skipped.
        return Json::parse(*text, nullptr, true, true);
    }
    catch (const Json::parse_error& error)
    {
        throw JsonError(fmt::format("content/{}: {}", file, error.what()));
    }
}

std::optional<Json> ReadResource(const std::string& path)
{
    const std::string file = path + ".json";
    // The game's own folder is asked first, so a mounted file of the same path is passed over.
    // Mounted folders follow in the order of their paths.
    if (std::filesystem::exists(Content::Folder() / file))
        return ParseJsonFile(Content::Folder(), file);
    for (auto& [folder, given] : mounted)
        if (std::filesystem::exists(folder / file))
        {
            // Noted before parsing, so Unmount knows the path. A path noted twice does no harm,
            // since removing it again does nothing.
            given.push_back(path);
            return ParseJsonFile(folder, file);
        }
    return std::nullopt;
}

/// An asset's file has one name, that of its class; a template's names are the loader's own, in small letters.
const TypeInfo* AssetType(const Json& json)
{
    // An object with a single key in a capital letter is taken for an asset. Anything else gives
    // null and is read as a template.
    if (!json.is_object() || json.size() != 1 || !std::isupper(static_cast<unsigned char>(json.begin().key()[0])))
        return nullptr;
    return TypeInfo::FindAnywhere(json.begin().key());
}
}

std::filesystem::path Content::Folder()
{
    static const std::filesystem::path folder = []
    {
        // Climbs from the program's folder to the nearest one that holds "content". For
        // /game/build/bin/app it tries bin, build, then game. At the root it gives up and yields
        // /content, whether or not that exists.
        auto above = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        while (!std::filesystem::exists(above / "content") && above.has_relative_path())
            above = above.parent_path();
        return above / "content";
    }();
    return folder;
}

std::optional<std::string> Content::ReadFile(const std::string& file)
{
    return Files::Read(Folder() / file);
}

Json Content::ReadJsonFile(const std::string& file)
{
    return ParseJsonFile(Folder(), file);
}

void Content::Mount(const std::filesystem::path& folder)
{
    // Mounting a folder again keeps its list of given resources.
    mounted.try_emplace(folder);
}

void Content::Unmount(const std::filesystem::path& folder)
{
    // Taking the entry out first ends the folder's use for lookups; then its resources are
    // destroyed. A folder that wasn't mounted is ignored.
    if (const auto gone = mounted.extract(folder))
        for (const std::string& path : gone.mapped())
            Remove(path);
}

// A path without a file isn't remembered, so it can be found once a folder that has it is mounted.
// While an asset is being read, a nested call for its path gets the unfinished object.
Referable* Content::Find(const std::string& path)
{
    if (const auto known = resources.find(path); known != resources.end())
        return known->second.get();
    const std::optional<Json> file = ReadResource(path);
    if (!file)
        return nullptr;

    const Json& json = *file;
    // "Items/Tomato" gives "Tomato". Without a slash, npos + 1 wraps to 0 and the whole path is
    // the name.
    const std::string name = path.substr(path.rfind('/') + 1);
    const TypeInfo* type = AssetType(json);
    if (!type)
        return &TemplateReader::Read(path, name, json);

    std::unique_ptr<Described> made = type->create ? type->create() : nullptr;
    // The cast also fails on null, so a type that can't be created ends here as well.
    if (!dynamic_cast<DataAsset*>(made.get()))
        throw JsonError(fmt::format("content/{}.json: {} is no asset", path, type->fullName));
    auto* asset = static_cast<DataAsset*>(made.release());
    resources[path].reset(asset); // known before its fields are read, since those may lead back here
    asset->_name = name;
    try
    {
        TemplateReader reader(path);
        type->Read(json.begin().value(), type->address(asset), reader);
        // OnLoaded runs after the fields are read, so it can rely on them.
        reader.Check([&] { asset->OnLoaded(); }, [&] { return type->shortName; });
    }
    catch (...)
    {
        // A half-read asset must not stay, or the next Find would return it as if it were whole.
        // This way the file is read again.
        Remove(path);
        throw;
    }
    return asset;
}

void Content::Add(const std::string& path, std::unique_ptr<Referable> resource)
{
    // An entry already under this path is destroyed and replaced.
    resources[path] = std::move(resource);
}

SceneObject* Content::FindTemplate(const std::string& path)
{
    // Null can mean that nothing is there or that the path holds an asset.
    return dynamic_cast<SceneObject*>(Find(path));
}

SceneObject& Content::Template(const std::string& path)
{
    if (SceneObject* found = FindTemplate(path))
        return *found;
    FailToFind(path, "template");
}

void Content::FailToFind(const std::string& path, const char* wanted)
{
    throw JsonError(fmt::format("content/{}.json: there is no such {}", path, wanted));
}

std::vector<std::string> Content::List(const std::string& folder)
{
    std::vector<std::string> paths;
    for (const std::string& file : ListFiles(folder))
        if (file.ends_with(".json"))
            paths.push_back(file.substr(0, file.size() - 5));
    return paths;
}

std::vector<std::string> Content::ListFiles(const std::string& folder)
{
    std::vector<std::string> files;
    const auto root = Folder();
    std::error_code missing;
    // With the error code, a folder that doesn't exist gives an empty list instead of an
    // exception. Mounted folders aren't searched.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder, missing))
        if (entry.is_regular_file())
            files.push_back(entry.path().lexically_relative(root).generic_string());
    // The file system promises no order, so sorting keeps the result the same on each machine.
    std::sort(files.begin(), files.end());
    return files;
}

void Content::Remove(const std::string& path)
{
    resources.erase(path);
}

void Content::UnloadAll()
{
    resources.clear();
    mounted.clear();
}
