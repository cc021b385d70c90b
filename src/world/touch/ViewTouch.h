#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

class CameraManager;

/// What fingers and the wheel do to the view: they pan it, let it glide on and zoom it.
class ViewTouch
{
public:
    static constexpr float VelocityDampeningTime = 1; // seconds

    /// While something is dragged, the view moves only at the border of the screen.
    void Update(CameraManager& camera, bool isDragging);
    bool HasPanStarted() const { return _isPanningSceneStarted; }

    /// What a flick leaves behind, wherever the pointer is by now.
    void Glide(CameraManager& camera);
    void StopGliding();

private:
    void RefreshTouchValues(const CameraManager& camera);
    void UpdateScenePan(CameraManager& camera);
    void UpdateScenePanOnEdge(CameraManager& camera) const;
    void UpdateSceneZoom(CameraManager& camera);
    void SlowDown();
    static void Shift(CameraManager& camera, const glm::vec3& distance);

    std::size_t _previousTouchCount = 0;
    bool _touchCountChanged = false;
    glm::vec2 _touchPosition{0};
    bool _canPan = false;

    bool _isPanningSceneStarted = false;
    std::optional<glm::vec3> _tapGroundStartPosition; // where this number of fingers began
    std::optional<glm::vec3> _previousPanPoint;       // what stays under the finger
    glm::vec3 _panVelocity{0};                        // a second
    float dampeningTimer = 0, _untilSlower = 0;

    std::optional<float> _previousPinchDistance;
};
