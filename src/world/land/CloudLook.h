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
    Ref<SceneObject> puff; // stands in for one cell while the cloud clears
    float waveTime = 0.5f, fadeTime = 0.3f;

    /// What lies on the ground can't grow. While the cloud pulses it has a model of puffs, which can.
    void ShowModel(SceneObject& model, bool isShown) const;
    /// For the moment in which the cloud goes: its picture lingers, and leaves in a wave from a point.
    void RollAway(const glm::vec3& from) const;

    DESCRIBE(CloudLook, (Component), (billows, billowStyle, silhouettes, wisp, cellsPerWisp, puff, waveTime, fadeTime))

private:
    void OnFrame() override;
    std::vector<glm::ivec2> Cells() const;
    SceneObject& AddPuff(glm::ivec2 cell, SceneObject& parent) const;
};
