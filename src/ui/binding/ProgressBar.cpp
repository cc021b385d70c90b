/*
 * Shows a fill amount through an image's own fill or, failing that, through the width of the
 * graphic.
 */
#include "ui/binding/ProgressBar.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(ProgressBar)

void ProgressBar::SetProgressFill(Graphic* fill)
{
    progressFill = fill;
    Redraw();
}

void ProgressBar::SetFillAmount(float amount)
{
    if (fillAmount == amount)
        return;
    fillAmount = amount;
    Redraw();
}

void ProgressBar::Redraw() const
{
    if (!progressFill)
        return;
    // An image without a fill mode would ignore the amount, so it is resized like other graphics.
    if (auto* image = dynamic_cast<Image*>(progressFill.Get()); image && image->fill != Image::Fill::None)
    {
        image->fillAmount = fillAmount;
        return;
    }
    UiRect& rect = UiRect::Of(progressFill->Object());
    // The right anchor is a part of the parent's width: 0.25 puts it at a quarter.
    rect.anchor.max.x = fillAmount;
    rect.MarkChanged();
}
