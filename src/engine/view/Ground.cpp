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
    if (IsRunning())
        GroundPicture::Of(coversPictures).CellChanged(cell);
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
    if (IsRunning())
        ShowAll();
    _cells.clear();
}

void Ground::OnEnabled()
{
    const auto above = std::find_if(running.begin(), running.end(), [this](auto* g) { return g->order > order; });
    running.insert(above, this);
    ShowAll();
}

void Ground::OnDisabled()
{
    std::erase(running, this);
    ShowAll();
}
