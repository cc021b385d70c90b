/*
 * Shakes the camera once when the component starts, with the strength and duration set on it;
 * without a camera manager nothing happens.
 */
#include "engine/core/Types.h"
#include "engine/scene/Component.h"
#include "world/CameraManager.h"

namespace
{
/// An effect that is felt, too.
class ShakesGround : public Component
{
public:
    float amount = 0.06f, seconds = 0.3f;

    DESCRIBE(ShakesGround, (Component), (amount, seconds))

private:
    void OnStart() override
    {
        if (CameraManager::instance)
            CameraManager::instance->ShakeCamera(amount, seconds);
    }
};
REGISTER_TYPE(ShakesGround)
}
