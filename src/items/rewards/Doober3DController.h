/*
 * Holds a list of flights to start, either on enabling or by a call, and the objects made for
 * them.
 */
#pragma once

#include "engine/scene/Component.h"

#include <vector>

class Doober3D;

/// Sends several objects of the world on their arcs.
class Doober3DController : public Component
{
public:
    struct Doober3DAsset
    {
        Ref<Doober3D> Doober3DTemplate;
        // In seconds; below 0 the pickup is made but waits for its Play.
        float StartDelay = 0.5f;
        Ref<SceneObject> StartTarget, EndTarget;
        Ref<SceneObject> AttachedObject; // a template

        DESCRIBE(Doober3DAsset, (), (Doober3DTemplate, StartDelay, StartTarget, EndTarget, AttachedObject))
    };

    bool StartDoobersAutomatically = true;
    std::vector<Doober3DAsset> Doober3DAssets;

    void StartAllDoobers();
    // Only replaces the list. Nothing is made until StartAllDoobers is called or the component is
    // next enabled with StartDoobersAutomatically set.
    void CreateDoober3Ds(std::vector<Doober3DAsset> doober3DAssets) { Doober3DAssets = std::move(doober3DAssets); }
    void RemoveDoobers();

    DESCRIBE(Doober3DController, (Component),
             (StartDoobersAutomatically, Doober3DAssets, StartAllDoobers, RemoveDoobers))

private:
    void OnEnabled() override;

    // Pickups and carried copies alike, so that RemoveDoobers can destroy both.
    std::vector<Ref<SceneObject>> doobers;
};
