#pragma once

#include "engine/ui/UiRect.h"

/// Lines its active children up: in a row, a column or a grid. A child without a width or height of its own takes what
/// it holds: a text, or another list.
class ListLayout : public Component
{
public:
    enum class Direction
    {
        Row,
        Column,
        Grid // rows from the upper left, as many cells as fit
    };
    DESCRIBE_NESTED_ENUM(Direction, Row, Column, Grid)

    Direction direction = Direction::Column;
    glm::vec2 spacing{12};
    glm::vec2 padding{0}; // at both sides
    /// Where the children stand when there is room left: 0 left or top, 0.5 in the middle, 1 right or bottom.
    glm::vec2 alignment{0.5f, 0};
    /// The children take the size across the direction (all of a row's height).
    bool stretches = false;
    bool shrinks = false;    // as a whole, about its pivot, while a row or column has no room for all
    glm::vec2 cellSize{100}; // of a grid
    int fixedCount = 0;      // columns of a grid; 0: as many as fit

    DESCRIBE(ListLayout, (Component), (direction, spacing, padding, alignment, stretches, shrinks, cellSize, fixedCount))

private:
    friend class UiLayout;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    std::vector<UiRect*> Lined() const;
    void SizeChildren(const std::vector<UiRect*>& children) const;
    int Columns(std::size_t children) const;
    glm::vec2 ContentSize(const std::vector<UiRect*>& children) const;
    glm::vec2 ContentSize() const;
    void Arrange() const;
    void Put(UiRect& child, glm::vec2 fromUpperLeft) const;
};
