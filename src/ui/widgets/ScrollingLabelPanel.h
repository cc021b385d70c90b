#pragma once

#include "engine/core/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/view/Easing.h"

#include <functional>
#include <string>

class Button;
class Image;
class Label;
class UiGroup;

/// A text that floats up for a moment. With an action it can be tapped, which ends it.
class ScrollingLabelPanel : public Component
{
public:
    Ref<Label> label;
    Ref<Image> sprite;  // may be missing
    Ref<Button> button; // may be missing
    float FadeInTime = 0.2f, HoldTime = 1.5f, FadeOutTime = 0.2f;
    float ScrollDistance = 10;
    float HorizontalDistance = 0;
    int HorizontalDirection = 0;
    Easing VerticalEasing = Easing::Linear, HorizontalEasing = Easing::Linear;

    void Populate(const std::string& text, const Sprite& icon, std::function<void()> buttonAction);
    /// Without fading out it stays until somebody calls FadeOut.
    void PlayScrollingAnimation(bool shouldFadeOut);
    void FadeOut();

    DESCRIBE(ScrollingLabelPanel, (Component),
             (label, sprite, button, FadeInTime, HoldTime, FadeOutTime, ScrollDistance, HorizontalDistance,
              HorizontalDirection, VerticalEasing, HorizontalEasing, PlayScrollingAnimation, FadeOut))

private:
    struct Drift;

    void OnCreated() override;
    void Button_OnClick();
    Routine Play(bool shouldFadeOut);
    Routine FadeAway(Drift drift);
    void Place(const Drift& drift);

    Ref<UiGroup> _canvasGroup;
    std::function<void()> _buttonAction;
};
