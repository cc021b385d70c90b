/*
 * Hands over to another scene as soon as an object that carries this component is created. The
 * load is posted and not run inside the callback.
 */
#include "engine/core/MainThread.h"
#include "engine/core/Types.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// Replaces everything that is loaded by one scene.
class AutoLoadScene : public Component
{
public:
    std::string sceneName;

    DESCRIBE(AutoLoadScene, (Component), (sceneName))

private:
    void OnCreated() override
    {
        // The name is copied into the task because the component may be gone by the time the task
        // runs.
        MainThread::Post([name = sceneName] { Scene::LoadAlone(name); });
    }
};
REGISTER_TYPE(AutoLoadScene)
}
