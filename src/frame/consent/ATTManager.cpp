/*
 * Registers the type; its behaviour stands inline in the header.
 */
#include "frame/consent/ATTManager.h"

#include "engine/core/Types.h"

REGISTER_TYPE(ATTManager)
