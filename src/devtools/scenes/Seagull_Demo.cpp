/*
 * Turns the shown camera about the vertical axis through the origin in each frame, until CamRotate
 * switches it off.
 */
#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Camera.h"
#include "ui/widgets/Show.h"

namespace
{
/// Circles the camera round the origin, to see what stands there from all sides.
class Seagull_Demo : public Component
{
public:
    bool rotates = true;
    Ref<SceneObject> checkMark;

    void CamRotate() { Show(checkMark, rotates = !rotates); }

    DESCRIBE(Seagull_Demo, (Component), (rotates, checkMark, CamRotate))

private:
    void OnFrame() override
    {
        constexpr float degreesPerSecond = 40;
        if (!rotates || !CameraView::Shown())
            return;
        SceneObject& view = CameraView::Shown()->Object();
        // Scaled by frame time, so a full circle takes nine seconds at any frame rate. Position
        // and rotation take the same turn, which keeps the origin in place in the view.
        const glm::quat turn = glm::angleAxis(glm::radians(degreesPerSecond * Clock::frameTime), glm::vec3(0, 1, 0));
        view.SetPosition(turn * view.Position());
        view.SetRotation(turn * view.Rotation());
    }
};

REGISTER_TYPE(Seagull_Demo)
}
