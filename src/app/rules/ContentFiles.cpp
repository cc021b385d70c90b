/*
 * Gathers the content that the rules walk through, each entry with its path without ending. The
 * lists are built anew at each call and point at templates that Content hands out, so a caller
 * owns only the list.
 */
#include "app/rules/ContentFiles.h"

#include "engine/content/Content.h"
#include "items/model/BaseItemScript.h"

std::vector<std::string> ContentFiles::All()
{
    std::vector<std::string> paths = Content::List("");
    std::erase_if(paths,
                  [](const std::string& path) { return path.starts_with("DLC/") || path.starts_with("Tables/"); });
    return paths;
}

std::vector<std::pair<std::string, const BaseItemScript*>> ContentFiles::Items()
{
    std::vector<std::pair<std::string, const BaseItemScript*>> items;
    // A file whose template has no BaseItemScript is skipped in silence here.
    for (const std::string& path : Content::List("Items"))
        if (const auto* item = Content::Template(path).Find<BaseItemScript>())
            items.emplace_back(path, item);
    return items;
}

std::vector<std::pair<std::string, const SceneObject*>> ContentFiles::Stories()
{
    std::vector<std::string> paths = Content::List("Quests");
    // The tutorial lies outside the Quests folder, so listing that folder would miss it.
    paths.emplace_back("Story/Tutorial");
    std::vector<std::pair<std::string, const SceneObject*>> stories;
    for (const std::string& path : paths)
        stories.emplace_back(path, &Content::Template(path));
    return stories;
}
