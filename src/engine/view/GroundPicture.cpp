/*
 * Chooses in each frame which sheets to show and how much new drawing to allow. Draw lets Follow
 * settle the sheets first, then lays the scaled one down, blurred in its gaps, and the sharp one
 * above it. Changed cells are only marked here and redrawn by a later Draw.
 */
#include "engine/view/GroundPicture.h"

#include "engine/core/Clock.h"

namespace
{
constexpr int framesUntilRest = 6;
constexpr int newPiecesAFrame = 3; // while it zooms and thereafter
constexpr int pieceSize = 256, blurredPieceSize = 64, blurredPiecesAround = 3;
constexpr float blurredPixelsPerUnit = 12;
constexpr int anyNumber = 1000;
}

GroundPicture GroundPicture::below(false), GroundPicture::above(true);

GroundPicture& GroundPicture::Of(bool coversPictures)
{
    return coversPictures ? above : below;
}

void GroundPicture::Forget()
{
    _sheet.reset();
    _scaled.reset();
    _blurred.reset();
}

void GroundPicture::Draw(const Lens& lens, const Color& background)
{
    // The colour is painted into the pieces, so none of them can be kept.
    if (background != _background)
        Forget();
    _background = background;
    Follow(lens);
    // A frame that is drawn by itself, as for a driven game's picture, must be whole.
    const bool isOneOfMany = std::exchange(_lastFrame, Clock::frame) + 1 == Clock::frame;
    const bool isZooming = _scaled || (_framesAtRest < framesUntilRest && !_sheet->IsEmpty());
    if (!_blurred)
        _blurred.emplace(NewSheet(lens.At(blurredPixelsPerUnit), blurredPieceSize));
    if (_scaled)
        _scaled->Draw(lens, 0, &*_blurred);
    if (_sheet->Draw(lens, isZooming && isOneOfMany ? newPiecesAFrame : anyNumber, _scaled ? nullptr : &*_blurred))
        _scaled.reset();
    // This comes after the drawing because it marks pieces as needed in this frame, and Fill
    // passes over such pieces without showing them.
    if (!isZooming)
        _blurred->PrepareOne(lens, blurredPiecesAround);
}

void GroundPicture::Follow(const Lens& lens)
{
    _framesAtRest = lens.pixelsPerUnit == _lastPixelsPerUnit ? _framesAtRest + 1 : 0;
    _lastPixelsPerUnit = lens.pixelsPerUnit;
    const float zoom = _sheet ? _sheet->ZoomTo(lens) : 0;
    // A sheet made for 40 pixels serves a lens of 50 at 1.25 until the scale has rested for six
    // frames.
    if (zoom == 1 || (zoom > 0.7f && zoom < 1.5f && _framesAtRest < framesUntilRest))
        return;
    // Seen from another side, no old sheet fits. Otherwise a scaled sheet that is already there
    // stays, and the unfinished one is replaced.
    if (zoom == 0)
        Forget();
    else if (!_scaled)
        _scaled = std::move(_sheet);
    _sheet.emplace(NewSheet(lens, pieceSize));
}

GroundSheet GroundPicture::NewSheet(const Lens& lens, int size) const
{
    return GroundSheet({lens, size, _coversPictures, _coversPictures ? std::nullopt : std::optional(_background)});
}

void GroundPicture::CellChanged(glm::ivec2 cell)
{
    for (auto* sheet : {&_sheet, &_scaled, &_blurred})
        if (*sheet)
            (*sheet)->CellChanged(cell);
}
