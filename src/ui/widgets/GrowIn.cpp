#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiGroup.h"
#include "engine/view/Easing.h"

namespace
{
/// Lets its object grow and fade in whenever it appears.
class GrowIn : public Component
{
public:
    float seconds = 0.2f;
    float startScale = 0.8f; // 1 only fades

    DESCRIBE(GrowIn, (Component), (seconds, startScale))

private:
    void OnCreated() override
    {
        _group = &UiGroup::Of(Object());
        _scale = Object().LocalScale();
    }
    void OnEnabled() override { Run(Grow()); }
    void OnDisabled() override { Show(1); }

    /// In real time: windows open while the game stands still.
    Routine Grow()
    {
        for (float time = 0; time < seconds; time += Clock::realFrameTime)
        {
            Show(time / seconds);
            co_await NextFrame();
        }
        Show(1);
    }

    void Show(float part)
    {
        _group->alpha = std::min(1.f, part * 2);
        Object().SetLocalScale(_scale * glm::mix(startScale, 1.f, Ease(Easing::OutBack, part)));
    }

    Ref<UiGroup> _group;
    glm::vec3 _scale{1};
};
REGISTER_TYPE(GrowIn)
}
