#include "engine/content/DataAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/view/Picture.h"

namespace
{
/// Names the picture of an item's view: `MeshFilter` is asked which part it shows, `MeshRenderer` how it looks.
class RenderQuadScript : public Component
{
public:
    Ref<Picture> MeshFilter, MeshRenderer; // none: the object's own

    DESCRIBE(RenderQuadScript, (Component), (MeshFilter, MeshRenderer))

private:
    void OnAuthored() override
    {
        for (Ref<Picture>* picture : {&MeshFilter, &MeshRenderer})
            if (!*picture)
                *picture = Find<Picture>();
    }
};
REGISTER_TYPE(RenderQuadScript)

/// A flipbook: the tiles of one sprite, row by row from the top.
class TextureSheetAnimationScript : public Component
{
public:
    Ref<RenderQuadScript> RenderQuad;
    int _tilesX = 1, _tilesY = 1, _framesCount = 0;
    float _fps = 0;

    void SetTextureSheetData(int tilesX, int tilesY, int frames, float fps)
    {
        _tilesX = tilesX;
        _tilesY = tilesY;
        _framesCount = frames;
        _fps = fps;
        ShowFrame(0);
    }

    DESCRIBE(TextureSheetAnimationScript, (Component), (RenderQuad, _tilesX, _tilesY, _framesCount, _fps))

private:
    void OnCreated() override { _playStartTime = Clock::time; }
    void OnFrame() override
    {
        if (_framesCount <= 1)
            return;
        const auto frame = int(std::int64_t((Clock::time - _playStartTime) * double(_fps)) % _framesCount);
        if (frame != _currentFrame)
            ShowFrame(frame);
    }
    void ShowFrame(int frame)
    {
        if (!RenderQuad || !RenderQuad->MeshFilter || _tilesX < 1 || _tilesY < 1)
            return;
        _currentFrame = frame;
        const glm::vec2 cell = 1.f / glm::vec2(_tilesX, _tilesY);
        RenderQuad->MeshFilter->part = {glm::vec2(frame % _tilesX, _tilesY - 1 - frame / _tilesX) * cell, cell};
    }

    int _currentFrame = -1;
    double _playStartTime = 0;
};
REGISTER_TYPE(TextureSheetAnimationScript)

/// Lets a sprite flow through the object's picture.
class AnimatedUVs : public Component
{
public:
    float speedY = 0.5f, speedx = 0; // sprites a second
    float offsety = 0, offsetx = 0;

    DESCRIBE(AnimatedUVs, (Component), (speedY, speedx, offsety, offsetx))

private:
    void OnStart() override { rend = Find<Picture>(); }
    void OnFrame() override
    {
        offsetx += speedx * Clock::frameTime;
        offsety += speedY * Clock::frameTime;
        if (rend)
            rend->part.offset = {offsetx, offsety};
    }

    Ref<Picture> rend;
};
REGISTER_TYPE(AnimatedUVs)

/// A landscape that passes by, each layer at its own speed.
class UIScrollingBG : public Component
{
public:
    Ref<Image> road, fg, mg, bg;
    float scrollSpeedRoad = 0, scrollSpeedFg = 0, scrollSpeedMg = 0, scrollSpeedBg = 0; // sprites a second

    DESCRIBE(UIScrollingBG, (Component),
             (road, fg, mg, bg, scrollSpeedRoad, scrollSpeedFg, scrollSpeedMg, scrollSpeedBg))

private:
    void OnFixedStep() override
    {
        constexpr float roadWidth = 5, landWidth = 1.75f;
        Scroll(road, scrollSpeedRoad, roadWidth);
        Scroll(fg, scrollSpeedFg, landWidth);
        Scroll(mg, scrollSpeedMg, landWidth);
        Scroll(bg, scrollSpeedBg, landWidth);
    }
    static void Scroll(Image* layer, float speed, float width)
    {
        if (layer)
            layer->part = {{float(Clock::time) * speed, 0}, {width, 1}};
    }
};
REGISTER_TYPE(UIScrollingBG)

/// Sprites and their names, for those who make content.
class EditorSpriteAtlas : public DataAsset
{
public:
    std::vector<Sprite> sprites;
    std::vector<std::string> spriteNames;

    DESCRIBE(EditorSpriteAtlas, (DataAsset), (sprites, spriteNames))
};
REGISTER_TYPE(EditorSpriteAtlas)
}
