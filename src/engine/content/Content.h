#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/JsonReader.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SceneObject;

/// The files under content/, by resource path: "Items/Tomato" for content/Items/Tomato.json. Everything is read once
/// and kept. A mistake in a file throws a JsonError that tells file, place and what to do.
class Content
{
public:
    static SceneObject& Template(const std::string& path);
    template<class T>
    static T& Asset(const std::string& path);

    /// What the file holds, a template or an asset; none when there is no such file.
    static Referable* Find(const std::string& path);
    static SceneObject* FindTemplate(const std::string& path);
    template<class T>
    static T* FindAsset(const std::string& path);

    /// All resource paths below a folder that hold templates or assets, in alphabetical order.
    static std::vector<std::string> List(const std::string& folder);
    template<class T>
    static std::vector<T*> AllAssets(const std::string& folder);

    /// Other files, with their ending: "Texts/de.json". None when there is no such file.
    static std::optional<std::string> ReadFile(const std::string& file);
    static Json ReadJsonFile(const std::string& file);
    static std::vector<std::string> ListFiles(const std::string& folder);

    static std::filesystem::path Folder();

    /// Another folder with templates and assets, such as a level that was downloaded. It replaces nothing of the
    /// game's own, and its other files are never read.
    static void Mount(const std::filesystem::path& folder);
    /// Forgets the folder and what was read from it.
    static void Unmount(const std::filesystem::path& folder);

    /// Objects that tests and tools make by hand can stand in for files.
    static void Add(const std::string& path, std::unique_ptr<Referable> resource);
    static void Remove(const std::string& path);
    static void UnloadAll();

private:
    [[noreturn]] static void FailToFind(const std::string& path, const char* wanted);
};

template<class T>
T* Content::FindAsset(const std::string& path)
{
    return dynamic_cast<T*>(Find(path));
}

template<class T>
T& Content::Asset(const std::string& path)
{
    if (T* asset = FindAsset<T>(path))
        return *asset;
    FailToFind(path, "asset");
}

template<class T>
std::vector<T*> Content::AllAssets(const std::string& folder)
{
    std::vector<T*> all;
    for (const std::string& path : List(folder))
        if (T* asset = FindAsset<T>(path))
            all.push_back(asset);
    return all;
}
