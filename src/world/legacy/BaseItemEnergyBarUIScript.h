#pragma once

#include "engine/core/Color.h"
#include "engine/scene/Component.h"

class Picture;

/// A bar above an item. When it sinks, a second one behind it follows a moment later.
class BaseItemEnergyBarUIScript : public Component
{
public:
    Ref<SceneObject> ProgressContainer;
    Ref<Picture> ProgressFiller, BurnInFiller; // their width is how far they are stretched
    bool shouldChangeColor = false;
    float burnInHoldTime = 0.15f, burnInTickdownTime = 0.15f;

    void SetHeight(float height);
    void SetProgress(float progress);
    void SetFillerColor(const Color& color);
    void ShouldDoGradientColors(bool shouldDoGradient) { shouldChangeColor = shouldDoGradient; }

    DESCRIBE(BaseItemEnergyBarUIScript, (Component),
             (ProgressContainer, ProgressFiller, BurnInFiller, shouldChangeColor, burnInHoldTime, burnInTickdownTime,
              SetHeight, SetProgress, SetFillerColor, ShouldDoGradientColors))

private:
    void OnCreated() override;
    void OnFrame() override;

    float _fullLength = 0;
    float initialProgressAmount = -1, targetProgressAmount = -1; // of the second bar; -1 while it rests
    float _holdTimer = 0, _tickdownTimer = 0;
};
