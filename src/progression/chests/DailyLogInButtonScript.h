#pragma once

#include "engine/scene/Component.h"

#include <optional>

/// The HUD's button of the daily chest. Its object stays active while it is hidden, so that it can bring itself back.
class DailyLogInButtonScript : public Component
{
public:
    Ref<SceneObject> badgeIcon;

    /// Shows the chest when it is ready and in this level, otherwise its window.
    void OnClick();

    DESCRIBE(DailyLogInButtonScript, (Component), (badgeIcon, OnClick))

private:
    void OnCreated() override;
    void OnFrame() override;
    void SetShown(bool shown);

    std::optional<bool> _isShown;
};
