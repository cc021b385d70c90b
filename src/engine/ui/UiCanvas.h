#pragma once

#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <vector>

/// The root of an interface tree. It covers the screen and scales everything below from its reference size.
/// Canvases are drawn above the world, the one with the highest order last.
class UiCanvas : public Component
{
public:
    glm::vec2 reference{1280, 720};
    float match = 1;       // 0 keeps the reference width, 1 its height
    glm::vec2 smallest{1}; // so many units always fit, whatever shape the screen has
    int order = 0;

    /// Pixels per unit.
    float ScaleFactor() const;
    void SetMatch(float value);

    /// In the order in which they are drawn.
    static const std::vector<UiCanvas*>& Shown();

    DESCRIBE(UiCanvas, (Component), (reference, match, smallest, order, ScaleFactor))

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void CoverScreen();
};
