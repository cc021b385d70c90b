#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

class Label;
class Panel;

/// The look of a button whose feature isn't there yet.
class UIDisabledOverlay : public Component
{
public:
    Ref<Panel> buttonBg;
    Ref<SceneObject> disabledIconOverlay;
    Ref<SceneObject> lockIcon; // may be missing
    Ref<Label> label;
    Color originalBtnBg, disabledBtnBg;
    std::string originalTextMat, disabledTextMat; // names of text styles
    bool isDisabled = false;

    DESCRIBE(UIDisabledOverlay, (Component),
             (buttonBg, disabledIconOverlay, lockIcon, label, originalBtnBg, disabledBtnBg, originalTextMat,
              disabledTextMat, isDisabled))

private:
    void OnFrame() override;
};
