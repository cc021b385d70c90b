#pragma once

#include "engine/scene/Component.h"

#include <memory>

class Animator;
class FadingPopup;
class Image;
class Label;
class ReputationProgressViewModel;

/// The HUD's bar that shows each change of a reputation, one after the other, while no window is in the way.
class ReputationProgressView : public Component
{
public:
    Ref<Label> fillLabel;
    Ref<Image> fillImage, iconImage;
    float animationSpeed = 30; // percent of the bar in a second
    Ref<Animator> pulseAnimator;
    Ref<FadingPopup> fadingPopup;

    DESCRIBE(ReputationProgressView, (Component),
             (fillLabel, fillImage, iconImage, animationSpeed, pulseAnimator, fadingPopup))

private:
    void OnFrame() override;
    static bool CanShow();
    void PickNext();
    void Animate(ReputationProgressViewModel& shown);
    void ShowTitle(const ReputationProgressViewModel& shown);

    std::shared_ptr<ReputationProgressViewModel> currentAnimatingViewModel;
};
