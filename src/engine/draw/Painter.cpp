/*
 * Turns pictures, parts of them and plain fills, placed from the lower left corner with y up, into
 * rectangles with y down and hands them to the canvas of the open Renderer. Begin opens a frame:
 * it empties the clips and sets how much work Draw may spend on pictures that have no pixels yet.
 * Clip and Unclip then work as a stack. The clips and the budget belong to the file and not to an
 * object, so all callers share them.
 */
#include "engine/draw/Painter.h"

#include "engine/core/Clock.h"
#include "engine/draw/DrawnTexture.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/canvas/Canvas.h"

#include <climits>

namespace
{
// The innermost clip is last, already narrowed by those before it, in pixels with y down.
std::vector<SDL_Rect> clips;

// A window's pictures are made over the frames in which it grows in. The work is counted in pixels.
constexpr int workAFrame = 300'000, workForAnyPicture = 15'000;
int workLeft = 0;
std::int64_t lastFrame = 0;

/// A rectangle that covers whole pixels, y down from the top.
SDL_Rect Pixels(glm::vec2 corner, glm::vec2 size)
{
    // The edges are rounded, not the size, so neighbours share an edge: from 0.4 with a width of
    // 10.4 this covers 0 to 11, and what starts at 10.8 begins at 11.
    const int left = int(std::lround(corner.x)), bottom = int(std::lround(corner.y));
    const int right = int(std::lround(corner.x + size.x)), top = int(std::lround(corner.y + size.y));
    return {left, Renderer::Size().y - top, right - left, top - bottom};
}

SDL_FRect Exact(const SDL_Rect& pixels)
{
    return {float(pixels.x), float(pixels.y), float(pixels.w), float(pixels.h)};
}

/// Only for pictures so large that it is worth asking.
const DrawnTexture::FlatMiddle* FlatMiddleOf(const Texture& texture, const DrawStyle& style)
{
    constexpr int large = 200 * 200;
    // The strips and the fill that replace such a picture are upright rectangles, so a turned or
    // mirrored one is drawn whole.
    if (texture.Width() * texture.Height() < large || style.degrees != 0 || style.scale.x < 0 || style.scale.y < 0)
        return nullptr;
    const auto* drawn = dynamic_cast<const DrawnTexture*>(&texture);
    return drawn && drawn->flatMiddle ? &*drawn->flatMiddle : nullptr;
}

/// The four sides of a rectangle, without what lies between them.
std::array<SDL_Rect, 4> Margins(const SDL_Rect& whole, int margin)
{
    const auto [x, y, w, h] = whole;
    // The upper and lower strips take the corners and the other two are shorter by both margins.
    // No pixel is covered twice, which would show with a translucent tint.
    return {{{x, y, w, margin},
             {x, y + h - margin, w, margin},
             {x, y + margin, margin, h - 2 * margin},
             {x + w - margin, y + margin, margin, h - 2 * margin}}};
}
}

void Painter::Begin()
{
    clips.clear();
    // A frame that is drawn by itself, as for a driven game's picture, must be whole.
    workLeft = std::exchange(lastFrame, Clock::frame) + 1 == Clock::frame ? workAFrame : INT_MAX;
}

void Painter::Draw(const Texture& texture, glm::vec2 corner, const DrawStyle& style)
{
    if (style.mayComeLate && !texture.HasPixels())
    {
        // The budget is checked before the cost is taken off, so even a picture dearer than a
        // whole frame's work gets made. At 200 by 200 one costs 55,000: six are made in a frame,
        // the last taking the budget to -30,000, and the seventh waits.
        if (workLeft <= 0)
            return;
        workLeft -= workForAnyPicture + texture.Width() * texture.Height();
    }
    const Print& pixels = texture.Pixels();
    if (style.tint.a <= 0)
        return;
    const SDL_Rect whole{0, 0, texture.Width(), texture.Height()};
    if (const auto* middle = FlatMiddleOf(texture, style))
    {
        // Whole numbers here let the fill meet the strips exactly. With a margin of 20, a 300 by
        // 200 picture at scale 1.5 becomes 450 by 300 with strips 30 wide, and the fill covers 390
        // by 240.
        const glm::vec2 start = glm::round(corner);
        const glm::vec2 size = glm::round(glm::vec2(texture.Width(), texture.Height()) * style.scale);
        const float margin = std::floor(float(middle->margin) * std::min(style.scale.x, style.scale.y));
        const auto from = Margins(whole, middle->margin);
        const auto to = Margins(Pixels(start, size), int(margin));
        for (std::size_t side = 0; side < from.size(); ++side)
            Renderer::Get().Put(pixels, {.part = from[side], .place = Exact(to[side]), .tint = style.tint});
        return Fill(start + margin, size - 2 * margin, middle->color * style.tint);
    }
    const bool isPlainCopy = style.scale == glm::vec2(1) && style.degrees == 0;
    // A plain copy goes to whole pixels and so stays sharp; a scaled or turned one keeps its
    // fraction.
    const glm::vec2 start = isPlainCopy ? glm::round(corner) : corner;
    const glm::vec2 size = glm::vec2(texture.Width(), texture.Height()) * glm::abs(style.scale);
    Renderer::Get().Put(pixels, {.part = whole,
                                 .place = {start.x, float(Renderer::Size().y) - start.y - size.y, size.x, size.y},
                                 .degrees = style.degrees,
                                 .isMirrored = style.scale.x < 0,
                                 .isUpsideDown = style.scale.y < 0,
                                 .tint = style.tint});
}

void Painter::DrawPart(const Texture& texture, glm::vec2 from, glm::vec2 size, glm::vec2 corner, const Color& tint)
{
    const glm::ivec2 start = glm::clamp(glm::ivec2(glm::round(from)), {0, 0}, {texture.Width(), texture.Height()});
    // With `start` as the lower bound a negative size gives an empty part, never a reversed one.
    const glm::ivec2 end = glm::clamp(glm::ivec2(glm::round(from + size)), start, {texture.Width(), texture.Height()});
    if (start.x == end.x || start.y == end.y)
        return;
    const SDL_Rect part{start.x, texture.Height() - end.y, end.x - start.x, end.y - start.y};
    // What was cut off at the left or below moves the place along: from -5 with a width of 20,
    // pixels 0 to 15 are drawn 5 to the right of `corner`.
    const SDL_Rect place = Pixels(glm::round(corner + glm::vec2(start) - from), end - start);
    Renderer::Get().Put(texture.Pixels(), {.part = part, .place = Exact(place), .tint = tint});
}

void Painter::Stretch(const Texture& texture, glm::vec2 corner, glm::vec2 size)
{
    Renderer::Get().Put(texture.Pixels(),
                        {.part = {0, 0, texture.Width(), texture.Height()}, .place = Exact(Pixels(corner, size))});
}

void Painter::Fill(glm::vec2 corner, glm::vec2 size, const Color& color)
{
    Renderer::Get().Fill(Pixels(corner, size), color);
}

void Painter::Multiply(const std::function<void()>& paint)
{
    Renderer::Get().Multiply(paint);
}

void Painter::Clip(glm::vec2 corner, glm::vec2 size)
{
    SDL_Rect area = Pixels(corner, size);
    // Clips that don't meet leave an empty area. It is pushed all the same, since the matching
    // Unclip will pop it.
    if (!clips.empty() && !SDL_IntersectRect(&clips.back(), &area, &area))
        area = {0, 0, 0, 0};
    clips.push_back(area);
    Renderer::Get().Clip(area);
}

void Painter::Unclip()
{
    // Needs a Clip before it in the same frame, as popping an empty list is undefined.
    clips.pop_back();
    Renderer::Get().Clip(clips.empty() ? Pixels({0, 0}, Renderer::Size()) : clips.back());
}
