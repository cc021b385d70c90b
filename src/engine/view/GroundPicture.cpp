#include "engine/view/GroundPicture.h"

namespace
{
constexpr int framesUntilRest = 6;
constexpr int newPiecesAFrame = 3; // after a zoom
constexpr int anyNumber = 1000;
}

GroundPicture& GroundPicture::Of(bool coversPictures)
{
    static GroundPicture below(false), above(true);
    return coversPictures ? above : below;
}

void GroundPicture::Forget()
{
    _sheet.reset();
    _scaled.reset();
}

void GroundPicture::Draw(const Lens& lens, const Color& background)
{
    if (background != _background)
        Forget();
    _background = background;
    Follow(lens);
    const bool hasTime = _scaled && _scaled->Draw(lens, 0); // otherwise there would be holes
    if (_sheet->Draw(lens, hasTime ? newPiecesAFrame : anyNumber))
        _scaled.reset();
}

void GroundPicture::Follow(const Lens& lens)
{
    _framesAtRest = lens.pixelsPerUnit == _lastPixelsPerUnit ? _framesAtRest + 1 : 0;
    _lastPixelsPerUnit = lens.pixelsPerUnit;
    const float zoom = _sheet ? _sheet->ZoomTo(lens) : 0;
    if (zoom == 1 || (zoom > 0.7f && zoom < 1.5f && _framesAtRest < framesUntilRest))
        return;
    if (zoom == 0)
        Forget();
    else if (!_scaled)
        _scaled = std::move(_sheet);
    _sheet.emplace(GroundDrawing(lens, _coversPictures, _coversPictures ? std::nullopt : std::optional(_background)));
}

void GroundPicture::CellChanged(glm::ivec2 cell)
{
    _scaled.reset(); // it would show the cell as it was
    if (_sheet)
        _sheet->CellChanged(cell);
}
