#pragma once

#include "engine/scene/Component.h"

class Label;

/// A number that shows its change for a second, "100 + 30", before it shows the new one.
class NumberReadoutScript : public Component
{
public:
    static constexpr float surgeDuration = 1;

    Ref<Label> ValueLabel;
    Ref<SceneObject> enabledIcon, disabledIcon; // whether there is more to buy; may be missing
    bool showDeltaValue = false;

    int value = 0; // what is to be shown; its owner writes it

    /// Without showing the change.
    void SetValueDirectly(int newValue);
    void SetIconEnabled(bool enabled);

    DESCRIBE(NumberReadoutScript, (Component), (ValueLabel, enabledIcon, disabledIcon, showDeltaValue, value))

private:
    void OnFrame() override;

    int displayedValue = 0;
    int valueBeforeSurge = 0;
    int mostRecentSurgeValue = 0;
    float timeLeftInSurge = 0;
};
