/*
 * Writes strokes down and paints them only when Present or Read needs the pixels. Add clips each
 * stroke, tells the tiles its mark and keeps it as a step; Paint then replays the steps, in order,
 * in those tiles whose marks have changed. Clear must begin each picture, since it drops the old
 * steps and covers everything.
 */
#include "engine/draw/canvas/MemoryCanvas.h"

namespace
{
/// Equal for strokes that look alike.
struct Look
{
    std::uint64_t version;
    // A number and not a bool, which would leave gaps after it.
    std::uint32_t isOnSheet;
    SDL_Rect area;
    Placing placing;

    std::uint64_t Mark() const
    {
        static_assert(sizeof(Look) == sizeof version + sizeof isOnSheet + sizeof area + sizeof placing,
                      "There must be no gaps, since the bytes are compared");
        return std::hash<std::string_view>()({reinterpret_cast<const char*>(this), sizeof *this});
    }
};
}

void MemoryCanvas::Resize(glm::ivec2 size)
{
    // Comes first: in a WindowCanvas the Clear below is the derived one, which would call Resize
    // again if the sizes still differed.
    _size = size;
    _picture = NewImage(PIXMAN_x8r8g8b8, size);
    _sheet = nullptr;
    _tiles = Tiles(size);
    Clear({0, 0, 0, 1});
}

std::unique_ptr<Print> MemoryCanvas::Keep(glm::ivec2 size, const std::uint32_t* pixels, bool isOpaque)
{
    return std::make_unique<MemoryPrint>(size, pixels, isOpaque);
}

void MemoryCanvas::Clear(const Color& color)
{
    _steps.clear();
    _tiles.Begin();
    // Before the fill, which would otherwise be cut to the old clip.
    _clip = {0, 0, _size.x, _size.y};
    Fill(_clip, color.WithAlpha(1));
}

void MemoryCanvas::Fill(const SDL_Rect& place, const Color& color)
{
    // Prints count their versions from 1, so 0 can't be mistaken for one. The tint brings the
    // colour into the mark.
    Add({place, color}, 0, {.part = {}, .place = {}, .tint = color});
}

void MemoryCanvas::Put(const Print& print, const Placing& placing)
{
    const auto& kept = static_cast<const MemoryPrint&>(print);
    Add({kept, placing}, kept.Version(), placing);
}

void MemoryCanvas::Multiply(const std::function<void()>& paint)
{
    if (!_sheet)
        _sheet = NewImage(PIXMAN_x8r8g8b8, _size);
    const SDL_Rect whole{0, 0, _size.x, _size.y}, clip = std::exchange(_clip, whole);
    _isOnSheet = true;
    Fill(whole, {});
    paint();
    _isOnSheet = false;
    _clip = clip;
    // Comes after the sheet's own strokes, so that each part of the sheet is ready when it is
    // used. Its mark may stay the same, as whatever changes on the sheet has marked the tiles
    // itself.
    Add({whole, _sheet}, 0, {});
}

void MemoryCanvas::Add(MemoryStroke stroke, std::uint64_t version, const Placing& placing)
{
    // The mark is made from the clipped area, so another clip counts as a change too.
    if (!SDL_IntersectRect(&stroke.area, &_clip, &stroke.area))
        return;
    _tiles.Touch(stroke.area, Look{version, _isOnSheet, stroke.area, placing}.Mark());
    _steps.push_back({std::move(stroke), _isOnSheet});
}

void MemoryCanvas::Paint()
{
    for (const SDL_Rect& part : _tiles.TakeChanged())
    {
        for (const Step& step : _steps)
            if (step.stroke.Touches(part))
                step.stroke.Paint(step.isOnSheet ? _sheet.get() : _picture.get(), part);
        changed.push_back(part);
    }
}

void MemoryCanvas::Present()
{
    Paint();
    changed.clear();
}

std::vector<std::uint32_t> MemoryCanvas::Read(const SDL_Rect& area)
{
    Paint();
    std::vector<std::uint32_t> pixels(std::size_t(area.w * area.h));
    // Only wraps the vector's memory, which stays when the wrapper is released.
    pixman_image_t* copy = pixman_image_create_bits(PIXMAN_a8r8g8b8, area.w, area.h, pixels.data(), area.w * 4);
    pixman_image_composite32(PIXMAN_OP_SRC, _picture.get(), nullptr, copy, area.x, area.y, 0, 0, 0, 0, area.w, area.h);
    pixman_image_unref(copy);
    return pixels;
}
