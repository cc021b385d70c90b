#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Sprite.h"

#include <vector>

/// A level that can be played.
class SceneManifestEntry : public DataAsset
{
public:
    std::string displayName;
    std::string sceneName;
    Sprite icon;
    int unlockIndex = 0;
    std::string downloadReference; // of a scene that isn't part of the application; empty for all others

    /// Names the level in saves and in the game state.
    const std::string& LevelIdentifier() const { return Name(); }
    bool IsRemote() const { return !downloadReference.empty(); }

    DESCRIBE(SceneManifestEntry, (DataAsset),
             (displayName, sceneName, icon, unlockIndex, downloadReference, LevelIdentifier))
};

/// All levels; the first one is home.
class SceneManifest : public DataAsset
{
public:
    std::vector<Ref<SceneManifestEntry>> entries;

    static SceneManifest& Instance();

    SceneManifestEntry& Home() const { return *entries.at(0); }
    SceneManifestEntry* Find(const std::string& levelIdentifier) const;

    DESCRIBE(SceneManifest, (DataAsset), (entries))
};
