/*
 * Registers SheetPart as a type; the header does the tiling.
 */
#include "engine/draw/SheetPart.h"

#include "engine/core/Types.h"

REGISTER_TYPE(SheetPart)
