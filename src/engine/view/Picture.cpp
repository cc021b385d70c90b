#include "engine/view/Picture.h"

#include "engine/core/Types.h"

REGISTER_TYPE(Picture)
