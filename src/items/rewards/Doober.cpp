/*
 * Registers the pickup type; DooberManager sets its picture when it makes one.
 */
#include "items/rewards/Doober.h"

#include "engine/core/Types.h"
#include "engine/ui/Image.h"

REGISTER_TYPE(Doober)
