#include "ui/widgets/UIDisabledOverlay.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

REGISTER_TYPE(UIDisabledOverlay)

void UIDisabledOverlay::OnFrame()
{
    if (disabledIconOverlay)
        disabledIconOverlay->SetActive(isDisabled);
    if (lockIcon)
        lockIcon->SetActive(isDisabled);
    if (buttonBg)
        buttonBg->color = isDisabled ? disabledBtnBg : originalBtnBg;
    if (label)
        label->SetStyle(isDisabled ? disabledTextMat : originalTextMat);
    if (auto* button = Find<Button>())
        button->SetInteractable(!isDisabled);
}
