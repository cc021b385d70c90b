#pragma once

#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

class Ground;

/// What is seen of a cloud: its billows, the silhouettes of what it hides, mist that drifts, and how it rolls away.
class CloudLook : public Component
{
public:
    Ref<Ground> billows;
    std::string billowStyle = "Cloud";
    Ref<Ground> silhouettes; // a Tree shows as the ground style "TreeInFog"; what has no such style stays a secret
    Ref<SceneObject> wisp;
    int cellsPerWisp = 16;
    Ref<SceneObject> light;
    int cellsPerLight = 6;
    Ref<SceneObject> puff; // stands in for one cell while the cloud clears
    float waveTime = 0.5f, fadeTime = 0.3f;

    /// While the cloud pulses there are lights in it.
    void ShowLights(SceneObject& model, bool areOn) const;
    /// For the moment in which the cloud goes: its picture lingers, and leaves in a wave from a point.
    void RollAway(const glm::vec3& from) const;

    DESCRIBE(CloudLook, (Component),
             (billows, billowStyle, silhouettes, wisp, cellsPerWisp, light, cellsPerLight, puff, waveTime, fadeTime))

private:
    void OnFrame() override;
    std::vector<glm::ivec2> Cells() const;
};
