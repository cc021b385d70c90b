#pragma once

#include "engine/scene/Component.h"

class Label;
class ProgressPanelScript;

/// The player's level on the HUD and the way to the next one. A new level is celebrated as soon as nothing else is
/// going on, also one that was reached before there was a HUD.
class PlayerExpReadout : public Component
{
public:
    Ref<ProgressPanelScript> progressPanel;
    Ref<Label> playerLevelLabel;

    DESCRIBE(PlayerExpReadout, (Component), (progressPanel, playerLevelLabel))

private:
    void OnStart() override;
    void OnFrame() override;

    int _lastLevel = -1;
    bool _mustCelebrate = false;
};
