#pragma once

#include "engine/scene/Component.h"

#include <vector>

class UnlockArea;

/// The areas of one region, opened together when the level is set up.
class LandCluster : public Component
{
public:
    Ref<SceneObject> areasObject;
    std::vector<Ref<UnlockArea>> areas; // those that were active when the cluster was created

    void SetupClearedCluster();

    DESCRIBE(LandCluster, (Component), (areasObject))

private:
    void OnCreated() override;
};
