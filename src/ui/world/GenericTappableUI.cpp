/*
 * Registers the type and holds no code of its own.
 */
#include "ui/world/GenericTappableUI.h"

#include "engine/core/Types.h"

REGISTER_TYPE(GenericTappableUI)
