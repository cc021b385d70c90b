/*
 * Moves a reward's cell to a given point while its icon and background fade, then destroys it. The
 * work is a routine that advances once a frame.
 */
#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

/// One reward of a newly opened region.
class RewardItemInfoCell : public Component
{
public:
    Ref<Image> icon;
    Ref<Graphic> background;

    /// To a point of the screen, where it is gone.
    void LerpToPositionAndFadeOut(const glm::vec3& position, float totalTime) { Run(FadeTo(position, totalTime)); }

    DESCRIBE(RewardItemInfoCell, (Component), (icon, background))

private:
    // The position is a copy, because the routine outlives the call that started it.
    Routine FadeTo(glm::vec3 position, float totalTime)
    {
        const glm::vec3 start = Object().Position();
        // A total time of zero skips the loop, and with it the division.
        for (float time = 0; time < totalTime; time += Clock::frameTime)
        {
            Object().SetPosition(glm::mix(start, position, time / totalTime));
            icon->color.a = background->color.a = 1 - time / totalTime;
            co_await NextFrame();
        }
        Destroy(&Object());
    }
};
REGISTER_TYPE(RewardItemInfoCell)
