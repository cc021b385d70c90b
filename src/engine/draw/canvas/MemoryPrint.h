#pragma once

#include "engine/draw/canvas/Canvas.h"
#include "engine/draw/canvas/Pixman.h"

/// A picture's pixels in plain memory.
class MemoryPrint final : public Print
{
public:
    MemoryPrint(glm::ivec2 size, const std::uint32_t* pixels, bool isOpaque);

    void Update(const SDL_Rect& place, const std::uint32_t* pixels) override;

    /// Its pixels in this colour, whose alpha doesn't count.
    const PixmanImage& In(const Color& tint) const;
    /// Differs from that of every other print, and from its own before an update.
    std::uint64_t Version() const { return _version; }

private:
    static inline std::uint64_t versions = 0;

    glm::ivec2 _size;
    PixmanImage _image;
    mutable PixmanImage _tinted; // remembered, as it is mostly put down in the same colour again
    mutable Color _tint;
    std::uint64_t _version = ++versions;
};
