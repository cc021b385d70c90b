#pragma once

#include "hud/overlays/ScreenSpaceItemUI.h"

/// Stays at the screen's border, with an arrow, while its point is outside. A tap then brings the camera there.
class OffscreenIndicatorUI : public ScreenSpaceItemUI
{
public:
    /// Where it must stay, as parts of the screen.
    struct ScreenPart
    {
        float x = 0, y = 0, width = 1, height = 1;

        DESCRIBE(ScreenPart, (), (x, y, width, height))
    };
    ScreenPart stayOnScreenBorderPercents;
    float screenEdgeBorder = 0.1f; // inside of that, as a part of the screen's height
    Ref<SceneObject> edgeArrowObject;
    Ref<SceneObject> edgeArrowIcon; // in the arrow; it stays upright

    /// Whether its object is worth pointing at.
    bool OffscreenEnabled = true;
    bool IsOffscreen() const { return _isOffscreen; }

    void OnTap() override;

    DESCRIBE(OffscreenIndicatorUI, (ScreenSpaceItemUI),
             (stayOnScreenBorderPercents, screenEdgeBorder, edgeArrowObject, edgeArrowIcon, OffscreenEnabled))

protected:
    void OnLateFrame() override { TrackAndClampToScreen(); }
    void TrackAndClampToScreen();

private:
    /// The HUD is drawn above the marker, which gives way towards the middle of the screen.
    void LeaveHud();
    void PointFrom(glm::vec2 border, glm::vec2 to);

    bool _isOffscreen = false;
};
