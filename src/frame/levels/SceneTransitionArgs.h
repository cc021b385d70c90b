#pragma once

#include "engine/core/Ref.h"

class SceneManifestEntry;

/// Where a journey goes. The steps of a level change find it in their metadata.
struct SceneTransitionArgs
{
    static constexpr const char* metadataKey = "sceneTransitionArgs";

    Ref<SceneManifestEntry> level;
    bool shouldTransition = true;
};
