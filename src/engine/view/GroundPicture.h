#pragma once

#include "engine/view/GroundSheet.h"

/// What lies on the ground as one large picture. While the view zooms, the sheet that is there is scaled. Once the view
/// rests, a new one is drawn, a few pieces in each frame, above the scaled ones. What neither of them has yet is
/// blurred.
class GroundPicture
{
public:
    /// There are two: below everything that stands in the world, and above it.
    static GroundPicture& Of(bool coversPictures);

    void Draw(const Lens& lens, const Color& background);
    void CellChanged(glm::ivec2 cell);
    void Forget();

private:
    // Older than the window, or a process that ends with it open would still call the graphics card for them.
    static GroundPicture below, above;

    explicit GroundPicture(bool coversPictures) : _coversPictures(coversPictures) {}

    void Follow(const Lens& lens);
    GroundSheet NewSheet(const Lens& lens, int size) const;

    const bool _coversPictures;
    Color _background;
    std::optional<GroundSheet> _sheet, _scaled; // the latter only until the former is complete
    std::optional<GroundSheet> _blurred;        // so small that its pieces are made in no time
    std::int64_t _lastFrame = 0;
    float _lastPixelsPerUnit = 0;
    int _framesAtRest = 0;
};
