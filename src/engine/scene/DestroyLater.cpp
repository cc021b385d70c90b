/*
 * Waits the given seconds as a routine, then destroys the object.
 */
#include "engine/scene/DestroyLater.h"

#include "engine/scene/SceneObject.h"

Routine DestroyLater(Ref<SceneObject> object, float seconds)
{
    co_await Seconds(seconds);
    Destroy(object);
}
