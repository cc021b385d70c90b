#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"

#include <glm/gtc/constants.hpp>

namespace
{
/// Lets mist and foam sway about their places, each in a time of its own.
class Drift : public Component
{
public:
    glm::vec3 way{1, 0, 0}; // to either side
    float seconds = 10;     // there and back

    DESCRIBE(Drift, (Component), (way, seconds))

private:
    void OnStart() override
    {
        _home = Object().LocalPosition();
        _phase = Object().Position().x * 0.9f + Object().Position().z * 2.3f;
    }
    void OnFrame() override
    {
        const float part = float(std::fmod(Clock::time / double(seconds), 1.0));
        Object().SetLocalPosition(_home + way * std::sin(part * glm::two_pi<float>() + _phase));
    }

    glm::vec3 _home{0};
    float _phase = 0;
};
REGISTER_TYPE(Drift)
}
