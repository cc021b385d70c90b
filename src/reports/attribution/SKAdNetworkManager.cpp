/*
 * Registers the component's type; its methods are inline in the header.
 */
#include "reports/attribution/SKAdNetworkManager.h"

#include "engine/core/Types.h"

REGISTER_TYPE(SKAdNetworkManager)
