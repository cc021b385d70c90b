/*
 * Draws by an SDL renderer, to which the prints hold only weak links. Open makes it and turns away
 * cards that are mere software, Keep turns pixels into textures, and Fill and Put go straight to
 * SDL. Colour, blending and tint are lasting states of the renderer or texture, so these calls set
 * what they need first. Multiply paints on a texture of its own and then lays that over the screen
 * as a factor.
 */
#include "engine/draw/canvas/CardCanvas.h"

#include <SDL.h>

namespace
{
/// For colours that are multiplied by their alpha already.
SDL_BlendMode Over()
{
    // The source is added as it is and only what lies below is weakened. SDL's usual blending
    // would multiply by the alpha a second time and darken soft edges.
    static const SDL_BlendMode over =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    return over;
}

// Clamped first, as a light beyond 1 would wrap around in a byte; 0.5 gives 128.
Uint8 Byte(float part)
{
    return Uint8(std::lround(std::clamp(part, 0.f, 1.f) * 255));
}

class CardPrint final : public Print
{
public:
    CardPrint(const std::shared_ptr<SDL_Renderer>& renderer, glm::ivec2 size, bool isOpaque)
        : Print(isOpaque), texture(
              SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, size.x, size.y)),
          _renderer(renderer)
    {
    }
    ~CardPrint() override
    {
        // The renderer destroys its textures when it ends, so a print that outlives the canvas
        // must not do it again.
        if (!_renderer.expired())
            SDL_DestroyTexture(texture);
    }

    void Update(const SDL_Rect& place, const std::uint32_t* pixels) override
    {
        SDL_UpdateTexture(texture, &place, pixels, place.w * 4);
    }

    SDL_Texture* const texture;

private:
    std::weak_ptr<SDL_Renderer> _renderer;
};
}

std::unique_ptr<Canvas> CardCanvas::Open(SDL_Window* window)
{
    // SDL looks at this hint when a texture is made, so it has to stand before the first Keep.
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    std::shared_ptr<SDL_Renderer> renderer(
        SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC),
        [](SDL_Renderer* opened)
        {
            // A shared_ptr calls its deleter for a null pointer too, as when no renderer could be
            // made.
            if (opened)
                SDL_DestroyRenderer(opened);
        });
    if (!renderer)
        return nullptr;
    std::unique_ptr<Canvas> canvas(new CardCanvas(std::move(renderer)));
    const std::string name = canvas->CardName();
    // Mesa's names for drawing on the processor. Returning null below also closes the renderer,
    // along with the canvas.
    const bool isPretended = name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
    return isPretended && !takesPretendedCards ? nullptr : std::move(canvas);
}

std::string CardCanvas::Name() const
{
    SDL_RendererInfo info{};
    return SDL_GetRendererInfo(_renderer.get(), &info) == 0 ? info.name : "unknown";
}

std::string CardCanvas::CardName() const
{
    constexpr unsigned rendererName = 0x1F01; // GL_RENDERER
    using GetString = const char* (*)(unsigned);
    // Without such a function the name is "unknown", which Open takes for a real card.
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = getString ? getString(rendererName) : nullptr;
    return name ? name : "unknown";
}

glm::ivec2 CardCanvas::Size() const
{
    glm::ivec2 size{0};
    SDL_GetRendererOutputSize(_renderer.get(), &size.x, &size.y);
    return size;
}

std::unique_ptr<Print> CardCanvas::Keep(glm::ivec2 size, const std::uint32_t* pixels, bool isOpaque)
{
    auto print = std::make_unique<CardPrint>(_renderer, size, isOpaque);
    print->Update({0, 0, size.x, size.y}, pixels);
    return print;
}

void CardCanvas::Clear(const Color& color)
{
    SDL_SetRenderDrawColor(_renderer.get(), Byte(color.r), Byte(color.g), Byte(color.b), 255);
    SDL_RenderClear(_renderer.get());
    SDL_RenderSetClipRect(_renderer.get(), nullptr);
}

void CardCanvas::Clip(const SDL_Rect& area)
{
    const SDL_Rect nothing{-1, -1, 1, 1}; // an empty one would mean no clipping at all
    SDL_RenderSetClipRect(_renderer.get(), SDL_RectEmpty(&area) ? &nothing : &area);
}

void CardCanvas::Fill(const SDL_Rect& place, const Color& color)
{
    // A plain colour isn't multiplied by its alpha yet, so here SDL's usual blending is right.
    SDL_SetRenderDrawBlendMode(_renderer.get(), color.a < 1 ? SDL_BLENDMODE_BLEND : SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(_renderer.get(), Byte(color.r), Byte(color.g), Byte(color.b), Byte(color.a));
    SDL_RenderFillRect(_renderer.get(), &place);
}

void CardCanvas::Put(const Print& print, const Placing& placing)
{
    SDL_Texture* texture = static_cast<const CardPrint&>(print).texture;
    const Color& tint = placing.tint;
    SDL_SetTextureBlendMode(texture, print.isOpaque && tint.a >= 1 ? SDL_BLENDMODE_NONE : Over());
    // The pixels are multiplied by their alpha, so the tint must be as well: white at alpha 0.5
    // gives 128 for each colour and for the alpha.
    SDL_SetTextureColorMod(texture, Byte(tint.r * tint.a), Byte(tint.g * tint.a), Byte(tint.b * tint.a));
    SDL_SetTextureAlphaMod(texture, Byte(tint.a));
    const auto flip = SDL_RendererFlip((placing.isMirrored ? SDL_FLIP_HORIZONTAL : 0) |
                                       (placing.isUpsideDown ? SDL_FLIP_VERTICAL : 0));
    SDL_RenderCopyExF(_renderer.get(), texture, &placing.part, &placing.place, double(placing.degrees), nullptr, flip);
}

void CardCanvas::Multiply(const std::function<void()>& paint)
{
    SDL_Renderer* renderer = _renderer.get();
    const glm::ivec2 size = Size();
    // The exchange notes the new size at once. A sheet that couldn't be made is tried again next
    // time.
    if (std::exchange(_sheetSize, size) != size || !_sheet)
    {
        if (_sheet)
            SDL_DestroyTexture(_sheet);
        _sheet = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_TARGET, size.x, size.y);
    }
    // Without a sheet, paint isn't called and the picture stays as it is.
    if (!_sheet || SDL_SetRenderTarget(renderer, _sheet) != 0)
        return;
    Clear({});
    paint();
    // Goes back to the screen, not to an earlier target, so paint must not call Multiply itself.
    SDL_SetRenderTarget(renderer, nullptr);
    SDL_SetTextureBlendMode(_sheet, SDL_BLENDMODE_MOD);
    SDL_RenderCopy(renderer, _sheet, nullptr, nullptr);
}

void CardCanvas::Present()
{
    SDL_RenderPresent(_renderer.get());
}

std::vector<std::uint32_t> CardCanvas::Read(const SDL_Rect& area)
{
    // To be called before Present, after which SDL no longer vouches for the pixels.
    std::vector<std::uint32_t> pixels(std::size_t(area.w * area.h));
    SDL_RenderReadPixels(_renderer.get(), &area, SDL_PIXELFORMAT_ARGB8888, pixels.data(), area.w * 4);
    return pixels;
}
