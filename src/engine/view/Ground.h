#pragma once

#include "engine/scene/Component.h"

#include <glm/vec2.hpp>
#include <string>
#include <unordered_map>
#include <vector>

/// Flat cells that lie on the ground, one world unit each: land, roads, fog, highlights. Each cell shows a named
/// style of content/View/GroundStyles.json or nothing. Many cells are one picture, redrawn only where one changed.
class Ground : public Component
{
public:
    /// A rectangle of cells. Several styles take turns, as on a chess board.
    struct Patch
    {
        std::vector<std::string> styles;
        glm::ivec2 corner{0}, size{1};

        DESCRIBE(Patch, (), (styles, corner, size))
    };

    int order = 0; // grounds with a higher one lie above
    /// Above everything that stands on it, like fog.
    bool coversPictures = false;
    std::vector<Patch> patches; // what lies there from the beginning, later ones on earlier ones

    /// An empty style clears the cell.
    void SetCell(glm::ivec2 cell, const std::string& style);
    const std::string& CellStyle(glm::ivec2 cell) const;
    std::size_t CellCount() const { return _cells.size(); }
    void Clear();

    DESCRIBE(Ground, (Component), (order, coversPictures, patches))

private:
    friend class GroundDrawing;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void ShowAll() const;

    static std::int64_t Key(glm::ivec2 cell) { return std::int64_t(cell.y) << 32 | std::uint32_t(cell.x); }

    std::unordered_map<std::int64_t, std::string> _cells;

    static inline std::vector<Ground*> running;
};
