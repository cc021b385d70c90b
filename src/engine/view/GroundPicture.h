#pragma once

#include "engine/draw/Texture.h"
#include "engine/view/GroundDrawing.h"

#include <unordered_map>

/// What lies on the ground as one large picture. Its pieces are drawn when they are first seen and copied ever after; a
/// cell that changes spoils only the pieces around it. While the view zooms they are scaled. Once it rests, all are
/// drawn anew, a few in each frame, above the scaled ones.
class GroundPicture
{
public:
    /// There are two: below everything that stands in the world, and above it.
    static GroundPicture& Of(bool coversPictures);

    void Draw(const Lens& lens, const Color& background);
    void CellChanged(glm::ivec2 cell);
    void Forget();

private:
    struct Piece
    {
        TexturePtr texture; // none where there is nothing
        std::int64_t seenInFrame;
    };
    struct Sheet
    {
        GroundDrawing drawing;
        std::unordered_map<std::int64_t, Piece> pieces{};
    };

    explicit GroundPicture(bool coversPictures) : _coversPictures(coversPictures) {}

    void Follow(const Lens& lens);
    /// Draws the pieces that are seen, and of those that are missing at most some. Tells whether all were there.
    bool Draw(Sheet& sheet, const Lens& lens, int newPieces) const;

    const bool _coversPictures;
    Color _background;
    std::optional<Sheet> _sheet, _scaled; // the latter only until the former is complete
    float _lastPixelsPerUnit = 0;
    int _framesAtRest = 0;
};
