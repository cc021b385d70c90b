#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Picture.h"

namespace
{
/// Turns about the vertical. A picture does so like a coin.
class ConstantRotation : public Component
{
public:
    float speed = 0; // degrees a second

    DESCRIBE(ConstantRotation, (Component), (speed))

private:
    void OnStart() override { _picture = Find<Picture>(); }
    void OnFrame() override
    {
        const float angle = glm::radians(speed * Clock::frameTime);
        Object().SetLocalRotation(Object().LocalRotation() * glm::angleAxis(angle, glm::vec3(0, 1, 0)));
        if (!_picture)
            return;
        const float width = (Object().LocalRotation() * glm::vec3(1, 0, 0)).x;
        _picture->squash.x = std::abs(width);
        _picture->isFlipped = width < 0;
    }

    Ref<Picture> _picture;
};
REGISTER_TYPE(ConstantRotation)

/// Turns clockwise in the plane of the screen.
class RotateGlowScript : public Component
{
public:
    float speed = 0; // degrees a second

    DESCRIBE(RotateGlowScript, (Component), (speed))

private:
    void OnStart() override { _picture = Find<Picture>(); }
    void OnFrame() override
    {
        const float angle = -glm::radians(speed * Clock::frameTime);
        Object().SetLocalRotation(Object().LocalRotation() * glm::angleAxis(angle, glm::vec3(0, 0, 1)));
        if (_picture)
            _picture->spin = std::fmod(_picture->spin - glm::degrees(angle), 360.f);
    }

    Ref<Picture> _picture; // in the world, where an object's turn is not seen
};
REGISTER_TYPE(RotateGlowScript)

/// Slides to the right and begins anew after the width of the screen.
class UIScrollingBackground : public Component
{
public:
    float scrollSpeed = 5; // pixels a second

    DESCRIBE(UIScrollingBackground, (Component), (scrollSpeed))

private:
    void OnStart() override { _startPos = Object().Position(); }
    void OnFrame() override
    {
        const double way = std::fmod(Clock::time * double(scrollSpeed), double(Screen::Size().x));
        Object().SetPosition(_startPos + glm::vec3(float(way), 0, 0));
    }

    glm::vec3 _startPos{0};
};
REGISTER_TYPE(UIScrollingBackground)

/// Pops out of nothing, a little too large at first.
class SpawnSceneObjectScale : public Component
{
public:
    float animationTime = 1;
    float bounceBackTime = 0.15f;

    DESCRIBE(SpawnSceneObjectScale, (Component), (animationTime, bounceBackTime))

private:
    void OnCreated() override
    {
        _initialScale = Object().LocalScale();
        Object().SetLocalScale(0);
    }
    void OnFrame() override
    {
        constexpr float overshoot = 1.2f;
        const float growTime = animationTime - bounceBackTime;
        if (_counter < growTime)
            Object().SetLocalScale(_initialScale * overshoot * (_counter / growTime));
        else if (_counter < animationTime)
            Object().SetLocalScale(_initialScale * glm::mix(overshoot, 1.f, (_counter - growTime) / bounceBackTime));
        else
            Destroy(this);
        _counter += Clock::frameTime;
    }

    glm::vec3 _initialScale{1};
    float _counter = 0;
};
REGISTER_TYPE(SpawnSceneObjectScale)

/// Flies from where it is to a place.
class PinataAnimation : public Component
{
public:
    glm::vec3 targetPosition{0};
    float holdTime = 0.5f;

    DESCRIBE(PinataAnimation, (Component), (targetPosition, holdTime))

private:
    void OnStart() override { _initialPosition = Object().Position(); }
    void OnFrame() override
    {
        const float part = holdTime > 0 ? std::clamp(_time / holdTime, 0.f, 1.f) : 1;
        Object().SetPosition(glm::mix(_initialPosition, targetPosition, part));
        _time += Clock::frameTime;
        if (part >= 1)
            Destroy(this);
    }

    glm::vec3 _initialPosition{0};
    float _time = 0;
};
REGISTER_TYPE(PinataAnimation)
}
