#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Curve.h"

/// Flies to a point in an arc, and bursts there.
class UnlockProjectile : public Component
{
public:
    Ref<SceneObject> hitVFX;
    Curve yCurve{{0, 0}, {0.5f, 1}, {1, 0}};
    float maxHeight = 1;
    float travelTime = 0.75f;

    void Initialize(const glm::vec3& targetPos)
    {
        startLocation = Object().Position();
        targetLocation = targetPos;
        heightDiff = targetLocation.y - startLocation.y;
    }

    DESCRIBE(UnlockProjectile, (Component), (hitVFX, yCurve, maxHeight, travelTime))

private:
    void OnFrame() override
    {
        timeElapsed += Clock::frameTime;
        const float part = timeElapsed < travelTime ? timeElapsed / travelTime : 1;
        glm::vec3 position = glm::mix(startLocation, targetLocation, part);
        position.y = startLocation.y + part * heightDiff + yCurve.At(part) * maxHeight;
        Object().SetPosition(position);
        if (part < 1)
            return;
        if (hitVFX)
            Instantiate(*hitVFX).SetPosition(position);
        Destroy(&Object());
    }

    float timeElapsed = 0, heightDiff = 0;
    glm::vec3 startLocation{0}, targetLocation{0};
};
REGISTER_TYPE(UnlockProjectile)
