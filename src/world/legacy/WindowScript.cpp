/*
 * Closes a window by destroying the scene object that carries it.
 */
#include "world/legacy/WindowScript.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(WindowScript)

void WindowScript::Close()
{
    Destroy(&Object());
}
