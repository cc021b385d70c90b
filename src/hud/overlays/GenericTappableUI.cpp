/*
 * Registers the tappable component, whose methods are all inline.
 */
#include "hud/overlays/GenericTappableUI.h"

#include "engine/core/Types.h"

REGISTER_TYPE(GenericTappableUI)
