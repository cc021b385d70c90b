#pragma once

#include <glm/vec2.hpp>

class UiRect;

/// Places the rectangles that changed. The engine does this once a frame.
class UiLayout
{
public:
    static void Run();
    /// For code that must read places in the same call.
    static void RunNow() { Run(); }

private:
    friend class ListLayout;
    friend class UiRect;

    static void Add(UiRect& rect);
    /// Gives the rectangle a size; where it fits its content, that decides.
    static void Size(UiRect& rect, glm::vec2 size, bool fitsWidth, bool fitsHeight);
    static glm::vec2 ContentSize(UiRect& rect);
    static void PlaceAlone(UiRect& rect);
    static void PlaceAll(UiRect& rect);
};
