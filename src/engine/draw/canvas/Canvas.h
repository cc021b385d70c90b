#pragma once

#include "engine/core/Color.h"

#include <SDL_rect.h>
#include <cstdint>
#include <functional>
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <vector>

/// A picture as a canvas keeps it, ready to be put down.
class Print
{
public:
    virtual ~Print() = default;
    Print(const Print&) = delete;

    /// Replaces some of its pixels. They are Cairo's: colours come multiplied by their alpha.
    virtual void Update(const SDL_Rect& place, const std::uint32_t* pixels) = 0;

    const bool isOpaque;

protected:
    explicit Print(bool isOpaque) : isOpaque(isOpaque) {}
};

/// How a print is put down.
struct Placing
{
    SDL_Rect part;      // of the print
    SDL_FRect place;    // where that goes, before it is turned
    float degrees = 0;  // clockwise, about the centre
    int isMirrored = 0; // left to right, before it is turned
    int isUpsideDown = 0;
    Color tint{};
};

/// What Painter draws on: a graphics card, or plain memory where there is none. Pixels, y down from the upper left
/// corner.
class Canvas
{
public:
    virtual ~Canvas() = default;

    virtual std::string Name() const = 0;
    virtual std::string CardName() const { return "none"; }
    virtual glm::ivec2 Size() const = 0;
    virtual bool WaitsForScreen() const = 0;

    /// Gone with the canvas.
    virtual std::unique_ptr<Print> Keep(glm::ivec2 size, const std::uint32_t* pixels, bool isOpaque) = 0;

    /// A new picture begins, all in this colour and with nothing clipped.
    virtual void Clear(const Color& color) = 0;
    /// Until the next call nothing is drawn outside.
    virtual void Clip(const SDL_Rect& area) = 0;
    virtual void Fill(const SDL_Rect& place, const Color& color) = 0;
    virtual void Put(const Print& print, const Placing& placing) = 0;
    /// See Painter.
    virtual void Multiply(const std::function<void()>& paint) = 0;

    virtual void Present() = 0;
    /// The picture as it stands, row by row. A pixel is 0xFFRRGGBB.
    virtual std::vector<std::uint32_t> Read(const SDL_Rect& area) = 0;
    /// Whatever is on the screen is lost, and the next picture must be drawn from scratch.
    virtual void ForgetScreen() {}
};
