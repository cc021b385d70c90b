#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Picture.h"

#include <limits>

namespace
{
/// Destroys its object some time after its creation.
class DieAfterTime : public Component
{
public:
    float lifetime = 1;

    DESCRIBE(DieAfterTime, (Component), (lifetime))

private:
    void OnCreated() override { Run(Live()); }
    Routine Live()
    {
        co_await Seconds(lifetime);
        Destroy(&Object());
    }
};
REGISTER_TYPE(DieAfterTime)

/// The same, but only while it is enabled does its time run.
class DestroySelfAfterSeconds : public Component
{
public:
    float lifetime = 0;

    DESCRIBE(DestroySelfAfterSeconds, (Component), (lifetime))

private:
    void OnFrame() override
    {
        lifetime -= Clock::frameTime;
        if (lifetime <= 0)
            Destroy(&Object());
    }
};
REGISTER_TYPE(DestroySelfAfterSeconds)

/// Destroys its object where its way ends.
class DestroyAfterReachingLocation : public Component
{
public:
    static constexpr float nowhere = -std::numeric_limits<float>::infinity();

    glm::vec3 targetPosition{nowhere};

    DESCRIBE(DestroyAfterReachingLocation, (Component), (targetPosition))

private:
    void OnFrame() override
    {
        constexpr float near = 0.1f;
        if (targetPosition.x != nowhere && glm::distance(Object().Position(), targetPosition) <= near)
            Destroy(&Object());
    }
};
REGISTER_TYPE(DestroyAfterReachingLocation)

/// Lets a picture of the world become transparent. It stays, unseen.
class FadeOverTime : public Component
{
public:
    float fadeTime = 1;

    DESCRIBE(FadeOverTime, (Component), (fadeTime))

private:
    void OnStart() override
    {
        _picture = Find<Picture>();
        _fadePerSecond = _picture ? _picture->tint.a / (fadeTime > 0 ? fadeTime : 1) : 0;
    }
    void OnFrame() override
    {
        if (_picture)
            _picture->tint.a -= _fadePerSecond * Clock::frameTime;
    }

    Ref<Picture> _picture;
    float _fadePerSecond = 0;
};
REGISTER_TYPE(FadeOverTime)
}
