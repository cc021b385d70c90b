/*
 * Registers the design marker type, whose handling lies with the design window.
 */
#include "items/design/DesignModeSlotUI.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Picture.h"

REGISTER_TYPE(DesignModeSlotUI)
