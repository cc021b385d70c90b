#pragma once

#include <SDL_rect.h>
#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

/// Tells which parts of a picture look different from the one before: those that other strokes have touched.
class Tiles
{
public:
    explicit Tiles(glm::ivec2 size);

    /// A new picture begins.
    void Begin();
    /// A stroke comes on top. Two are alike if their marks are.
    void Touch(const SDL_Rect& area, std::uint64_t mark);
    /// What differs from the picture at the last call, which is forgotten.
    std::vector<SDL_Rect> TakeChanged();
    /// At the next call everything will.
    void Forget();

private:
    static constexpr int side = 64; // pixels

    struct Tile
    {
        std::uint64_t marks = 0, marksBefore = 0;
    };
    SDL_Rect _whole;
    int _columns;
    std::vector<Tile> _tiles; // row by row
};
