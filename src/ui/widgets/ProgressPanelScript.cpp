/*
 * Keeps a value and an optional maximum, and redraws label and bar when either is set. A tween
 * calls SetValue at each fixed step, so label and bar run along with it.
 */
#include "ui/widgets/ProgressPanelScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

REGISTER_TYPE(ProgressPanelScript)

void ProgressPanelScript::SetValue(float value)
{
    _value = value;
    UpdateComponents();
}

void ProgressPanelScript::SetMaxValue(float value)
{
    hasMaxValue = true;
    _maxValue = value;
    UpdateComponents();
}

void ProgressPanelScript::UpdateComponents()
{
    std::string text = std::to_string(int(_value));
    if (hasMaxValue && showMaxValue)
        text += fmt::format("/{}", _maxValue);
    if (ValueLabel)
        ValueLabel->SetText(text);
    // The bar takes the uncut value: 7.9 of 10 reads 7 but fills 0.79. A maximum of 0 leaves it
    // empty.
    if (hasMaxValue)
        SetProgress(_maxValue != 0 ? _value / _maxValue : 0);
}

void ProgressPanelScript::SetProgress(float progress)
{
    if (useProceduralImage)
    {
        if (FillerImage)
            FillerImage->fillAmount = progress;
    }
    else if (Filler)
    {
        (isVertical ? Filler->anchor.max.y : Filler->anchor.max.x) = progress;
        Filler->MarkChanged();
    }
}

void ProgressPanelScript::TweenValueChange(float changedValue, float time)
{
    Run(RunTween(changedValue, time));
}

Routine ProgressPanelScript::RunTween(float changedValue, float time)
{
    // It runs in whole numbers: from 2.8 to 5 it starts at 2 and half way shows 3, cut from 3.5.
    // The end value is set exactly as given.
    const float start = std::trunc(_value);
    for (float elapsed = 0; elapsed < time; elapsed += Clock::fixedStep)
    {
        SetValue(std::trunc(glm::mix(start, changedValue, elapsed / time)));
        co_await NextFixedStep();
    }
    SetValue(changedValue);
}
