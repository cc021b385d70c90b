#pragma once

#include "engine/scene/Component.h"

#include <optional>

/// Tells how long the daily chest still takes. Its texts are labels of the interface or of the world.
class DailyLogInProgressUI : public Component
{
public:
    Ref<SceneObject> timerText, timerLabelText;

    static std::string TimerText(int secondsLeft);

    DESCRIBE(DailyLogInProgressUI, (Component), (timerText, timerLabelText))

private:
    void OnStart() override;
    void OnFrame() override;

    std::optional<int> _shownSeconds;
};
