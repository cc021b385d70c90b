#pragma once

#include "engine/draw/canvas/MemoryStroke.h"
#include "engine/draw/canvas/Tiles.h"

/// Draws without a graphics card, in memory. A picture's strokes are written down first: most of it looks like the one
/// before, and only the rest is painted.
class MemoryCanvas : public Canvas
{
public:
    explicit MemoryCanvas(glm::ivec2 size) { Resize(size); }

    std::string Name() const override { return "software"; }
    glm::ivec2 Size() const override { return _size; }
    bool WaitsForScreen() const override { return false; }
    std::unique_ptr<Print> Keep(glm::ivec2 size, const std::uint32_t* pixels, bool isOpaque) override;
    void Clear(const Color& color) override;
    void Clip(const SDL_Rect& area) override { _clip = area; }
    void Fill(const SDL_Rect& place, const Color& color) override;
    void Put(const Print& print, const Placing& placing) override;
    void Multiply(const std::function<void()>& paint) override;
    void Present() override;
    std::vector<std::uint32_t> Read(const SDL_Rect& area) override;
    void ForgetScreen() override { _tiles.Forget(); }

protected:
    void Resize(glm::ivec2 size);
    /// Brings the pixels up to date.
    void Paint();
    pixman_image_t* Pixels() const { return _picture.get(); }

    std::vector<SDL_Rect> changed; // since the last picture was shown

private:
    struct Step
    {
        MemoryStroke stroke;
        bool isOnSheet;
    };
    void Add(MemoryStroke stroke, std::uint64_t version, const Placing& placing);

    glm::ivec2 _size{0};
    PixmanImage _picture;
    PixmanImage _sheet; // what the picture is multiplied by, once that has happened
    bool _isOnSheet = false;
    std::vector<Step> _steps;
    Tiles _tiles{{0, 0}};
    SDL_Rect _clip{};
};
