#pragma once

#include "engine/core/Ref.h"

#include <glm/vec3.hpp>
#include <optional>

class BaseItemScript;
class CameraManager;

/// What a finger does to the things on the board: it selects, taps and drags them.
class BoardTouch
{
public:
    static constexpr float MinimumMoveDistanceForItemMove = 0.05f; // on the ground

    void Update(const CameraManager& camera, bool isPanning);
    bool IsDragging() const { return bool(_draggingItem); }
    /// Drops what a finger holds, wherever it is.
    void PutDown();

private:
    void UpdateBaseItemTap(const CameraManager& camera);
    void Press(BaseItemScript* item, bool isOnNotification);
    void Tap(BaseItemScript& item) const;
    void UpdateBaseItemMove(const CameraManager& camera);
    void Drag(const glm::vec3& point);
    void ShowTapHint(const BaseItemScript& item);
    void UpdateWorldTap(const CameraManager& camera) const;

    std::optional<glm::vec3> _tapItemStartPos; // on the ground, while a finger is down
    bool _isTappedBaseItem = false;            // the last press was on something
    bool _didShowTapHint = false;
    Ref<BaseItemScript> _selectedBaseItem; // the item that was pressed
    Ref<BaseItemScript> _draggingItem;
};
