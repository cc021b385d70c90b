#pragma once

#include "engine/scene/Component.h"
#include "engine/view/Camera.h"

#include <optional>

/// A box that rays can hit, on its object's layer. A flat one (height 0) is a piece of ground.
class Collider : public Component
{
public:
    glm::vec3 center{0};
    glm::vec3 size{1};

    struct Hit
    {
        Collider* collider = nullptr;
        glm::vec3 point{0};

        explicit operator bool() const { return collider != nullptr; }
    };
    /// The nearest one of a layer that the ray meets.
    static Hit Cast(const Ray& ray, std::string_view layer, float distance = 1000);

    DESCRIBE(Collider, (Component), (center, size))

private:
    void OnEnabled() override { running.push_back(this); }
    void OnDisabled() override { std::erase(running, this); }
    /// How far along the ray it is met.
    std::optional<float> Meet(const Ray& ray) const;

    static inline std::vector<Collider*> running;
};
