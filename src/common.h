// The precompiled header of all that stands on the engine.
#include "engine/common.h"
#include "frame/AppInterface.h"
#include "ui/menus/DefaultMenu.h"
#include "ui/menus/MenuManager.h"
