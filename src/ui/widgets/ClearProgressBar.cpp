/*
 * Sets the bar's filled share and rebuilds its dividers from the template on each call.
 */
#include "ui/widgets/ClearProgressBar.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(ClearProgressBar)

void ClearProgressBar::SetFillAmount(int fill, int maxFill)
{
    if (progressFill)
        progressFill->fillAmount = maxFill > 0 ? float(fill) / float(maxFill) : 0;
    if (!segmentDivContainer || !segmentDiv)
        return;
    // Without this the dividers would pile up with each call.
    DestroyChildren(*segmentDivContainer);
    for (int i = 0; i < maxFill; ++i)
        Instantiate(*segmentDiv, segmentDivContainer);
}
