#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Camera.h"

namespace
{
/// Turns as the camera is turned.
class BillBoard : public Component
{
public:
    DESCRIBE(BillBoard, (Component), ())

private:
    void OnEnabled() override { Face(); }
    void OnLateFrame() override { Face(); }
    void Face() const
    {
        if (const Camera* camera = Camera::Main())
            Object().SetRotation(camera->Object().Rotation());
    }
};
REGISTER_TYPE(BillBoard)

/// Stands a little nearer to the camera than its place, wherever the camera goes.
class CameraFacingOffset : public Component
{
public:
    Ref<Camera> CameraTarget; // none: the main one
    float ZOffset = 0;

    DESCRIBE(CameraFacingOffset, (Component), (CameraTarget, ZOffset))

private:
    void OnStart() override
    {
        pivot = &SceneObject::Create("LookAtPivot", Object().Parent());
        pivot->SetPosition(Object().Position());
        pivot->SetRotation(Object().Rotation());
        Object().SetParent(pivot);
        Object().SetPosition(Object().Position() + Object().Forward() * ZOffset);
    }
    void OnFrame() override
    {
        const Camera* camera = CameraTarget ? CameraTarget.Get() : Camera::Main();
        if (!camera || !pivot)
            return;
        const glm::vec3 way = camera->Object().Position() - pivot->Position();
        if (way.x != 0 || way.z != 0) // straight above, no turn is better than another
            pivot->SetRotation(glm::quatLookAtLH(glm::normalize(way), glm::vec3(0, 1, 0)));
    }

    Ref<SceneObject> pivot;
};
REGISTER_TYPE(CameraFacingOffset)

/// A camera that sees as much as its parent's does.
class LockCameraParamsToParent : public Component
{
public:
    DESCRIBE(LockCameraParamsToParent, (Component), ())

private:
    void OnStart() override
    {
        parentCamera = Object().Parent() ? Object().Parent()->Find<Camera>() : nullptr;
        thisCamera = Find<Camera>();
    }
    void OnFrame() override
    {
        if (parentCamera && thisCamera)
            thisCamera->orthographicSize = parentCamera->orthographicSize;
    }

    Ref<Camera> parentCamera, thisCamera;
};
REGISTER_TYPE(LockCameraParamsToParent)
}
