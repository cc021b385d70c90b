#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <string>

/// Flat cells that lie on the ground, one world unit each: land, roads, fog, highlights. Each cell shows a named
/// style of content/View/GroundStyles.json or nothing. Many cells are one picture, redrawn only where one changed.
class Ground : public Component
{
public:
    int order = 0; // grounds with a higher one lie above
    /// Above everything that stands on it, like fog.
    bool coversPictures = false;

    /// An empty style clears the cell.
    void SetCell(glm::ivec2 cell, const std::string& style);
    const std::string& CellStyle(glm::ivec2 cell) const;
    void Clear();

    DESCRIBE(Ground, (Component), (order, coversPictures))

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;

    friend class WorldPicture;
    struct Cells;
    std::shared_ptr<Cells> _cells;
};
