#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

struct Ray
{
    glm::vec3 origin;
    glm::vec3 direction;
};

/// A place to look from. The main camera shows the running view with the highest priority; among equals the latest.
class CameraView : public Component
{
public:
    int priority = 0;
    float orthographicSize = 5; // half the height of what is seen, in world units

    static CameraView* Shown();

    DESCRIBE(CameraView, (Component), (priority, orthographicSize))

private:
    void OnEnabled() override { running.push_back(this); }
    void OnDisabled() override { std::erase(running, this); }

    static inline std::vector<CameraView*> running;
};

/// The camera that draws the world, orthographic, looking along its object's forward axis.
class Camera : public Component
{
public:
    float orthographicSize = 5;
    Color background{0.62f, 0.78f, 0.82f, 1};

    /// The latest that is running; none before the first level.
    static Camera* Main() { return running.empty() ? nullptr : running.back(); }

    Ray ScreenPointToRay(glm::vec2 pixel) const;
    /// x and y in pixels, z the distance in front of the camera (negative behind it).
    glm::vec3 WorldToScreen(const glm::vec3& point) const;
    float PixelsPerUnit() const;

    DESCRIBE(Camera, (Component), (orthographicSize, background))

private:
    void OnEnabled() override { running.push_back(this); }
    void OnDisabled() override { std::erase(running, this); }
    void OnLateFrame() override; // takes the place of the view that is shown

    static inline std::vector<Camera*> running;
};
