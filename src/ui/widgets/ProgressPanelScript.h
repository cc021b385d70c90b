#pragma once

#include "engine/scene/Component.h"

class Image;
class Label;
class UiRect;

/// A number with a bar: "7/10".
class ProgressPanelScript : public Component
{
public:
    Ref<UiRect> Filler;     // grows to its part of the bar
    Ref<Image> FillerImage; // or, with useProceduralImage, a filled image
    Ref<Label> ValueLabel;
    bool hasMaxValue = false; // without one there is only the number
    bool showMaxValue = false;
    bool isVertical = false;
    bool useProceduralImage = false;

    float value() const { return _value; }
    void SetValue(float value);
    float maxValue() const { return _maxValue; }
    void SetMaxValue(float value);

    void UpdateComponents();
    void SetProgress(float progress);
    /// Lets the number run to another one.
    void TweenValueChange(float changedValue, float time);

    DESCRIBE(ProgressPanelScript, (Component),
             (Filler, FillerImage, ValueLabel, hasMaxValue, showMaxValue, isVertical, useProceduralImage, value,
              SetValue, maxValue, SetMaxValue, UpdateComponents, SetProgress))

private:
    Routine RunTween(float changedValue, float time);

    float _maxValue = 0;
    float _value = 0;
};
