/*
 * Keeps the cells' styles in a map without entries for empty cells, and reports each visible
 * change to the GroundPicture. The patches go through SetCell at creation. While a ground is
 * enabled it stands in the shared list `running`, which GroundDrawing walks from the lowest order
 * to the highest.
 */
#include "engine/view/Ground.h"

#include "engine/core/Types.h"
#include "engine/view/GroundPicture.h"

REGISTER_TYPE(Ground::Patch)
REGISTER_TYPE(Ground)

void Ground::OnCreated()
{
    for (const Patch& patch : patches)
        for (int y = 0; y < patch.size.y && !patch.styles.empty(); ++y)
            for (int x = 0; x < patch.size.x; ++x)
                SetCell(patch.corner + glm::ivec2(x, y), patch.styles[std::size_t(x + y) % patch.styles.size()]);
}

void Ground::SetCell(glm::ivec2 cell, const std::string& style)
{
    if (CellStyle(cell) == style)
        return;
    if (style.empty())
        _cells.erase(Key(cell));
    else
        _cells[Key(cell)] = style;
    if (!IsRunning())
        return;
    for (int y = -1; y <= 1; ++y) // its neighbours may have become edges, or are none any more
        for (int x = -1; x <= 1; ++x)
            if ((x == 0 && y == 0) || _cells.contains(Key(cell + glm::ivec2(x, y))))
                GroundPicture::Of(coversPictures).CellChanged(cell + glm::ivec2(x, y));
}

void Ground::ShowAll() const
{
    for (const auto& [key, style] : _cells)
        GroundPicture::Of(coversPictures).CellChanged({std::int32_t(key), std::int32_t(key >> 32)});
}

const std::string& Ground::CellStyle(glm::ivec2 cell) const
{
    static const std::string nothing;
    const auto found = _cells.find(Key(cell));
    return found == _cells.end() ? nothing : found->second;
}

void Ground::Clear()
{
    // The cells must be reported before they go, since ShowAll walks through them.
    if (IsRunning())
        ShowAll();
    _cells.clear();
}

void Ground::OnEnabled()
{
    // A ground goes in after those of its own order: with 0, 1 and 2 running, a new 1 comes third.
    const auto above = std::find_if(running.begin(), running.end(), [this](auto* g) { return g->order > order; });
    running.insert(above, this);
    ShowAll();
}

void Ground::OnDisabled()
{
    std::erase(running, this);
    ShowAll();
}
