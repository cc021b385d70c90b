/*
 * Applies isDisabled every frame to the icons, the background, the text style and the button, so
 * whoever changes the flag needs no further call. Parts that are missing are passed over.
 */
#include "ui/widgets/UIDisabledOverlay.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "ui/widgets/Show.h"

REGISTER_TYPE(UIDisabledOverlay)

void UIDisabledOverlay::OnFrame()
{
    Show(disabledIconOverlay, isDisabled);
    Show(lockIcon, isDisabled);
    if (buttonBg)
        buttonBg->color = isDisabled ? disabledBtnBg : originalBtnBg;
    if (label)
        label->SetStyle(isDisabled ? disabledTextMat : originalTextMat);
    if (auto* button = Find<Button>())
        button->SetInteractable(!isDisabled);
}
