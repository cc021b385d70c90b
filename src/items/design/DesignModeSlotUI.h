#pragma once

#include "hud/overlays/GenericTappableUI.h"

class Picture;

/// Marks a cell that can be decorated.
class DesignModeSlotUI : public GenericTappableUI
{
public:
    Ref<Picture> iconImage;
    Ref<SceneObject> selectedImage;

    DESCRIBE(DesignModeSlotUI, (GenericTappableUI), (iconImage, selectedImage))
};
