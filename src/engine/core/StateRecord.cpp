/*
 * Registers StateRecord, so that ReadObject can ask for its description.
 */
#include "engine/core/StateRecord.h"

#include "engine/core/Types.h"

REGISTER_TYPE(StateRecord)
