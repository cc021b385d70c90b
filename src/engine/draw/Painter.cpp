#include "engine/draw/Painter.h"

#include "engine/core/Clock.h"
#include "engine/draw/DrawnTexture.h"
#include "engine/draw/Renderer.h"

#include <SDL.h>
#include <climits>

namespace
{
std::vector<SDL_Rect> clips;

// A window's pictures are made over the frames in which it grows in. The work is counted in pixels.
constexpr int workAFrame = 300'000, workForAnyPicture = 15'000;
int workLeft = 0;
std::int64_t lastFrame = 0;

Uint8 Byte(float part)
{
    return Uint8(std::lround(std::clamp(part, 0.f, 1.f) * 255));
}

/// Without a graphics card a picture is turned first and clipped afterwards, which is dear for one that nobody sees.
bool MayBeSeenTurned(glm::vec2 corner, glm::vec2 size)
{
    const glm::vec2 half = glm::vec2(Renderer::Size()) / 2.f, away = glm::abs(corner + size / 2.f - half) - half;
    return std::max(away.x, away.y) < glm::length(size) / 2;
}

/// A rectangle that covers whole pixels, y down from the top.
SDL_Rect Pixels(glm::vec2 corner, glm::vec2 size)
{
    const int left = int(std::lround(corner.x)), bottom = int(std::lround(corner.y));
    const int right = int(std::lround(corner.x + size.x)), top = int(std::lround(corner.y + size.y));
    return {left, Renderer::Size().y - top, right - left, top - bottom};
}

/// Colours a texture for as long as it lives.
class Tinted
{
public:
    Tinted(SDL_Texture* texture, const Color& tint) : _texture(tint == Color() ? nullptr : texture)
    {
        if (!_texture)
            return;
        SDL_GetTextureBlendMode(_texture, &_mode);
        if (tint.a < 1)
            SDL_SetTextureBlendMode(_texture, SDL_BLENDMODE_BLEND);
        SDL_SetTextureColorMod(_texture, Byte(tint.r), Byte(tint.g), Byte(tint.b));
        SDL_SetTextureAlphaMod(_texture, Byte(tint.a));
    }
    ~Tinted()
    {
        if (!_texture)
            return;
        SDL_SetTextureColorMod(_texture, 255, 255, 255);
        SDL_SetTextureAlphaMod(_texture, 255);
        SDL_SetTextureBlendMode(_texture, _mode);
    }
    Tinted(const Tinted&) = delete;

private:
    SDL_Texture* _texture;
    SDL_BlendMode _mode = SDL_BLENDMODE_BLEND;
};

/// Only for pictures so large that it is worth asking.
const DrawnTexture::FlatMiddle* FlatMiddleOf(const Texture& texture, const DrawStyle& style)
{
    constexpr int large = 200 * 200;
    if (texture.Width() * texture.Height() < large || style.degrees != 0 || style.scale.x < 0 || style.scale.y < 0)
        return nullptr;
    const auto* drawn = dynamic_cast<const DrawnTexture*>(&texture);
    return drawn && drawn->flatMiddle ? &*drawn->flatMiddle : nullptr;
}

/// The four sides of a rectangle, without what lies between them.
std::array<SDL_Rect, 4> Margins(const SDL_Rect& whole, int margin)
{
    const auto [x, y, w, h] = whole;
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
    SDL_RenderSetClipRect(Renderer::Get(), nullptr);
}

void Painter::Draw(const Texture& texture, glm::vec2 corner, const DrawStyle& style)
{
    if (style.mayComeLate && !texture.HasPixels())
    {
        if (workLeft <= 0)
            return;
        workLeft -= workForAnyPicture + texture.Width() * texture.Height();
    }
    SDL_Texture* pixels = texture.Pixels();
    if (!pixels || style.tint.a <= 0)
        return;
    const Tinted tinted(pixels, style.tint);
    if (const auto* middle = FlatMiddleOf(texture, style))
    {
        const glm::vec2 start = glm::round(corner);
        const glm::vec2 size = glm::round(glm::vec2(texture.Width(), texture.Height()) * style.scale);
        const float margin = std::floor(float(middle->margin) * std::min(style.scale.x, style.scale.y));
        const auto from = Margins({0, 0, texture.Width(), texture.Height()}, middle->margin);
        const auto to = Margins(Pixels(start, size), int(margin));
        for (std::size_t side = 0; side < from.size(); ++side)
            SDL_RenderCopy(Renderer::Get(), pixels, &from[side], &to[side]);
        return Fill(start + margin, size - 2 * margin, middle->color * style.tint);
    }
    if (style.scale == glm::vec2(1) && style.degrees == 0)
    {
        const int left = int(std::lround(corner.x)), bottom = int(std::lround(corner.y));
        const SDL_Rect place{left, Renderer::Size().y - bottom - texture.Height(), texture.Width(), texture.Height()};
        SDL_RenderCopy(Renderer::Get(), pixels, nullptr, &place);
        return;
    }

    const glm::vec2 size = glm::vec2(texture.Width(), texture.Height()) * glm::abs(style.scale);
    const SDL_FRect place{corner.x, float(Renderer::Size().y) - corner.y - size.y, size.x, size.y};
    const auto flip =
        SDL_RendererFlip((style.scale.x < 0 ? SDL_FLIP_HORIZONTAL : 0) | (style.scale.y < 0 ? SDL_FLIP_VERTICAL : 0));
    if (style.degrees == 0 && flip == SDL_FLIP_NONE)
        SDL_RenderCopyF(Renderer::Get(), pixels, nullptr, &place);
    else if (MayBeSeenTurned(corner, size))
        SDL_RenderCopyExF(Renderer::Get(), pixels, nullptr, &place, double(style.degrees), nullptr, flip);
}

void Painter::DrawPart(const Texture& texture, glm::vec2 from, glm::vec2 size, glm::vec2 corner, const Color& tint)
{
    SDL_Texture* pixels = texture.Pixels();
    const glm::ivec2 start = glm::clamp(glm::ivec2(glm::round(from)), {0, 0}, {texture.Width(), texture.Height()});
    const glm::ivec2 end = glm::clamp(glm::ivec2(glm::round(from + size)), start, {texture.Width(), texture.Height()});
    if (!pixels || start.x == end.x || start.y == end.y)
        return;
    const Tinted tinted(pixels, tint);
    const SDL_Rect part{start.x, texture.Height() - end.y, end.x - start.x, end.y - start.y};
    const SDL_Rect place = Pixels(glm::round(corner + glm::vec2(start) - from), end - start);
    SDL_RenderCopy(Renderer::Get(), pixels, &part, &place);
}

void Painter::Stretch(const Texture& texture, glm::vec2 corner, glm::vec2 size)
{
    const SDL_Rect place = Pixels(corner, size);
    SDL_RenderCopy(Renderer::Get(), texture.Pixels(), nullptr, &place);
}

void Painter::Fill(glm::vec2 corner, glm::vec2 size, const Color& color)
{
    const SDL_Rect place = Pixels(corner, size);
    SDL_SetRenderDrawBlendMode(Renderer::Get(), color.a < 1 ? SDL_BLENDMODE_BLEND : SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(Renderer::Get(), Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a));
    SDL_RenderFillRect(Renderer::Get(), &place);
}

void Painter::Clip(glm::vec2 corner, glm::vec2 size)
{
    SDL_Rect area = Pixels(corner, size);
    if (!clips.empty() && !SDL_IntersectRect(&clips.back(), &area, &area))
        area = {0, 0, 0, 0};
    clips.push_back(area);
    // An empty rectangle would mean no clipping at all.
    const SDL_Rect nothing{-1, -1, 1, 1};
    SDL_RenderSetClipRect(Renderer::Get(), area.w && area.h ? &area : &nothing);
}

void Painter::Unclip()
{
    clips.pop_back();
    const SDL_Rect nothing{-1, -1, 1, 1};
    const SDL_Rect* outer = clips.empty() ? nullptr : clips.back().w && clips.back().h ? &clips.back() : &nothing;
    SDL_RenderSetClipRect(Renderer::Get(), outer);
}
