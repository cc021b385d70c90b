#pragma once

#include "engine/core/Ref.h"

#include <glm/vec3.hpp>
#include <optional>

class BaseItemScript;
class CameraManager;
class MergeBonusItem;

/// What a finger does to the things on the board: it selects, taps and drags them.
class BoardTouch
{
public:
    static constexpr float MinimumMoveDistanceForItemMove = 0.05f; // on the ground

    void Update(const CameraManager& camera, bool isPanning);
    bool IsDragging() const { return _draggingItem || _isDraggingMergeBonusItem; }
    /// Drops what a finger holds, wherever it is.
    void PutDown();

private:
    void UpdateBaseItemTap(const CameraManager& camera);
    void Press(const CameraManager& camera);
    void Release(const CameraManager& camera);
    void Tap(BaseItemScript& item) const;
    void UpdateBaseItemMove(const CameraManager& camera);
    void Drag(const glm::vec3& point);
    void ShowTapHint(const BaseItemScript& item);
    void UpdateWorldTap(const CameraManager& camera) const;

    std::optional<glm::vec3> _tapItemStartPos; // on the ground, while a finger is down
    bool _isTappedBaseItem = false;            // the last press was on something
    bool _isStrayClick = false;                // it was meant for what is gone
    bool _didShowTapHint = false;
    Ref<BaseItemScript> _selectedBaseItem; // the item that was pressed
    Ref<Component> _pressedNotification;
    Ref<BaseItemScript> _draggingItem;
    glm::vec3 _grip{0}; // from the ground under the finger to the item, which hangs as it was taken
    Ref<MergeBonusItem> _interactingMergeBonusItem; // the bubble that was pressed
    glm::vec3 _mergeBonusItemOffset{0};             // from the ground under the finger
    bool _isDraggingMergeBonusItem = false;
};
