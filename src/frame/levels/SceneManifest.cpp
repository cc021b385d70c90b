/*
 * Gives access to the list of levels, loaded from the content on first use, and looks levels up by
 * identifier.
 */
#include "frame/levels/SceneManifest.h"

#include "engine/content/Content.h"
#include "engine/core/Types.h"

REGISTER_TYPE(SceneManifestEntry)
REGISTER_TYPE(SceneManifest)

SceneManifest& SceneManifest::Instance()
{
    static Ref<SceneManifest> instance;
    // Asked at each call, so an emptied reference would be filled again.
    if (!instance)
        instance = &Content::Asset<SceneManifest>("Levels/SceneManifest");
    return *instance;
}

SceneManifestEntry* SceneManifest::Find(const std::string& levelIdentifier) const
{
    // A linear search: empty entries are skipped, the first of two equal identifiers wins, and an
    // unknown one gives null, which callers must check.
    for (SceneManifestEntry* entry : entries)
        if (entry && entry->LevelIdentifier() == levelIdentifier)
            return entry;
    return nullptr;
}
