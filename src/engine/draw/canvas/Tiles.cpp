/*
 * Finds changes by one number for each square of the canvas, into which the marks of all strokes
 * there are mixed in order. Between Begin and TakeChanged a picture's strokes are touched in;
 * TakeChanged compares the numbers with those of its last call.
 */
#include "engine/draw/canvas/Tiles.h"

Tiles::Tiles(glm::ivec2 size)
    : _whole{0, 0, size.x, size.y}, _columns((size.x + side - 1) / side),
      _tiles(std::size_t(_columns * ((size.y + side - 1) / side)))
{
}

void Tiles::Begin()
{
    for (Tile& tile : _tiles)
        tile.marks = 0;
}

void Tiles::Touch(const SDL_Rect& area, std::uint64_t mark)
{
    SDL_Rect inside;
    if (!SDL_IntersectRect(&area, &_whole, &inside))
        return;
    // From the last pixel inside, so an area from 0 to 64 stays in column 0.
    const int lastColumn = (inside.x + inside.w - 1) / side, lastRow = (inside.y + inside.h - 1) / side;
    for (int row = inside.y / side; row <= lastRow; ++row)
        for (int column = inside.x / side; column <= lastColumn; ++column)
        {
            std::uint64_t& marks = _tiles[std::size_t(row * _columns + column)].marks;
            marks = (marks ^ mark) * 0x9E3779B97F4A7C15; // odd, and so large that the order counts
        }
}

std::vector<SDL_Rect> Tiles::TakeChanged()
{
    std::vector<SDL_Rect> changed;
    for (int i = 0; i < int(_tiles.size()); ++i)
    {
        Tile& tile = _tiles[std::size_t(i)];
        // The new marks are taken over while comparing, so a second call finds nothing.
        if (std::exchange(tile.marksBefore, tile.marks) == tile.marks)
            continue;
        const int x = i % _columns * side, y = i / _columns * side;
        // Neighbours in a row become one rectangle, which makes fewer parts to paint.
        if (!changed.empty() && changed.back().y == y && changed.back().x + changed.back().w == x)
            changed.back().w += side;
        else
            changed.push_back({x, y, side, side});
    }
    // Tiles at the edge may reach beyond: with a width of 100, a run of 128 is cut to 100.
    for (SDL_Rect& run : changed)
        SDL_IntersectRect(&run, &_whole, &run);
    return changed;
}

void Tiles::Forget()
{
    for (Tile& tile : _tiles)
        tile.marksBefore = 0;
}
