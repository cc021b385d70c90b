#pragma once

#include "engine/content/DataAsset.h"
#include "engine/core/Ref.h"

#include <string>
#include <vector>

class SceneObject;

/// One thing that an idling character does for a while: stand and be animated, or walk about.
class WandererAction : public DataAsset
{
public:
    std::string animationBoolParam; // the animator's flag that is set meanwhile
    float minDuration = 0, maxDuration = 0;
    bool wander = false;
    std::vector<Ref<SceneObject>> randomPrefabsToSpawn; // props; one of them appears when it starts
    float destroyPrefabAfterSeconds = 0;                // 0 keeps the prop

    DESCRIBE(WandererAction, (DataAsset),
             (animationBoolParam, minDuration, maxDuration, wander, randomPrefabsToSpawn, destroyPrefabAfterSeconds))
};
