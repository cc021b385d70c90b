#pragma once

#include "world/GridUtil.h"

#include <vector>

/// Cells within fixed bounds, in the order in which they joined. A loop may add while it runs.
class CellSet
{
public:
    explicit CellSet(CellRect bounds = {}) : _bounds(bounds), _members(std::size_t(bounds.Count())) {}

    /// False when it was in already, or lies outside the bounds.
    bool Add(glm::ivec2 cell)
    {
        if (!_bounds.Contains(cell) || _members[Index(cell)])
            return false;
        _members[Index(cell)] = true;
        _cells.push_back(cell);
        return true;
    }
    bool Contains(glm::ivec2 cell) const { return _bounds.Contains(cell) && _members[Index(cell)]; }
    void Clear()
    {
        for (const glm::ivec2 cell : _cells)
            _members[Index(cell)] = false;
        _cells.clear();
    }

    std::size_t size() const { return _cells.size(); }
    bool empty() const { return _cells.empty(); }
    glm::ivec2 operator[](std::size_t index) const { return _cells[index]; }
    auto begin() const { return _cells.begin(); }
    auto end() const { return _cells.end(); }

private:
    std::size_t Index(glm::ivec2 cell) const
    {
        const glm::ivec2 place = cell - _bounds.min;
        return std::size_t(place.y * _bounds.size.x + place.x);
    }

    CellRect _bounds;
    std::vector<bool> _members;
    std::vector<glm::ivec2> _cells;
};
