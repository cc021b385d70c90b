/*
 * Registers ItemData with the engine's type registry and does nothing else.
 */
#include "items/ItemData.h"

#include "engine/core/Types.h"

REGISTER_TYPE(ItemData)
