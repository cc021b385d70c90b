#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// Keeps beside another object, after that one has moved.
class FollowObject : public Component
{
public:
    Ref<SceneObject> ObjectToFollow;
    glm::vec3 WorldOffset{0};
    glm::vec3 LocalOffset{0}; // along the other's own axes
    bool MatchRotation = false;

    DESCRIBE(FollowObject, (Component), (ObjectToFollow, WorldOffset, LocalOffset, MatchRotation))

private:
    void OnLateFrame() override
    {
        if (!ObjectToFollow)
            return;
        Object().SetPosition(ObjectToFollow->Position() + WorldOffset + ObjectToFollow->Rotation() * LocalOffset);
        if (MatchRotation)
            Object().SetRotation(ObjectToFollow->LocalRotation());
    }
};
REGISTER_TYPE(FollowObject)
}
