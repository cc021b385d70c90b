// The engine alone, without anything of the game: what it needs from above would stop the linker.

#include "engine/Engine.h"
#include "engine/scene/SceneObject.h"

int main()
{
    const Ref<SceneObject> object(&SceneObject::Create("Alone"));
    Engine::StepUnseen(0.1f, {});
    object->SetActive(false);
    Engine::Reset();
    return object ? 1 : 0;
}
