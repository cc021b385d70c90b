/*
 * Registers the label's type; WorldPicture draws the running ones.
 */
#include "engine/view/WorldLabel.h"

#include "engine/core/Types.h"

REGISTER_TYPE(WorldLabel)
