#pragma once

#include "engine/scene/Routine.h"

class SceneObject;

/// Ends an object that is only there for a while, like an effect. Whoever outlives it runs this.
Routine DestroyLater(Ref<SceneObject> object, float seconds);
