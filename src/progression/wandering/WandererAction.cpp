/*
 * Registers the WandererAction asset type, whose data the header describes.
 */
#include "progression/wandering/WandererAction.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(WandererAction)
