/*
 * Sets its object each frame to the mean x and z of two others, with a height of its own; while
 * either is missing, it stays put.
 */
#include "engine/core/Log.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// Hovers halfway between two objects.
class MidPoint : public Component
{
public:
    Ref<SceneObject> PointA, PointB;
    float TweenPointYHeight = 4;

    DESCRIBE(MidPoint, (Component), (PointA, PointB, TweenPointYHeight))

private:
    void OnCreated() override
    {
        if (!PointA || !PointB)
            Log::Error("{} is missing transforms in Midpoint component!", Name());
    }
    void OnFrame() override
    {
        if (!PointA || !PointB)
            return;
        // Points (2, 0, 6) and (4, 10, 0) give (3, 4, 3) at the default height.
        const glm::vec3 middle = (PointA->Position() + PointB->Position()) / 2.f;
        Object().SetPosition({middle.x, TweenPointYHeight, middle.z});
    }
};
REGISTER_TYPE(MidPoint)
}
