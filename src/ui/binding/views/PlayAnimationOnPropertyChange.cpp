/*
 * Compares the bound value at each update with the last one seen and starts the animation only
 * when they differ. OnCreated takes the first value as the baseline, so that one plays nothing. A
 * trigger is just fired, while a flag is set and later cleared by the countdown in OnFrame.
 */
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/view/Animator.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// Plays an animation whenever a bound value becomes another one.
class PlayAnimationOnPropertyChange : public CodelessView
{
public:
    PropertyRef property;
    std::string animName; // a trigger, or a flag that is set for a while
    bool isTrigger = false;
    float boolSetTimeSeconds = 1;

    DESCRIBE(PlayAnimationOnPropertyChange, (CodelessView), (property, animName, isTrigger, boolSetTimeSeconds))

private:
    void OnCreated() override { _propertyValue = property.GetValue<Value>(); }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        const Value value = property.GetValue<Value>();
        if (value == _propertyValue)
            return;
        _propertyValue = value;
        if (auto* animator = FindBelow<Animator>())
        {
            if (isTrigger)
                animator->Fire(animName);
            else
            {
                animator->SetFlag(animName, true);
                // Another change meanwhile starts the time anew: with 1 second, a change after 0.6
                // keeps the flag set until about 1.6.
                _timeRemaining = boolSetTimeSeconds;
            }
        }
        CodelessView::UpdateUI();
    }

    void OnFrame() override
    {
        if (_timeRemaining <= 0)
            return;
        _timeRemaining -= Clock::frameTime;
        auto* animator = _timeRemaining <= 0 ? FindBelow<Animator>() : nullptr;
        if (animator)
            animator->SetFlag(animName, false);
    }

    Value _propertyValue;
    float _timeRemaining = 0;
};
REGISTER_TYPE(PlayAnimationOnPropertyChange)
}
