/*
 * Places a piece of interface over a world point in each late frame, scaled by the camera's
 * height. SetupTracking gives it the point and the tap action; until Track finds the point before
 * the camera it stays transparent and lets touches through.
 */
#include "hud/overlays/ScreenSpaceItemUI.h"

#include "engine/core/Input.h"
#include "engine/core/Types.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiGroup.h"
#include "engine/view/Camera.h"
#include "items/model/BaseItemScript.h"

REGISTER_TYPE(ScreenSpaceItemUI)

void ScreenSpaceItemUI::OnCreated()
{
    _canvasGroup = &UiGroup::Of(Object());
    _canvasGroup->Show(false); // until it knows its place
    // Kept before Track first changes it, since each frame scales from this value and not from the
    // last result.
    _originalScale = Object().LocalScale();
}

void ScreenSpaceItemUI::SetupTracking(SceneObject* trackedPoint, std::function<void()> tapThroughAction)
{
    _trackedPoint = trackedPoint;
    _tapThroughAction = std::move(tapThroughAction);
}

void ScreenSpaceItemUI::MakeWayFor(const BaseItemScript& item)
{
    _wayIsFor = &item;
}

void ScreenSpaceItemUI::OnTap()
{
    if (_tapThroughAction)
        _tapThroughAction();
}

void ScreenSpaceItemUI::OnPointerClick(const PointerEvent&)
{
    if (Tappable && UiGroup::IsInteractable(Object()))
        OnTap();
}

void ScreenSpaceItemUI::Track()
{
    const Camera* camera = Camera::Main();
    // Both must hold in the same frame: a pointer lifted, and no hand attached to the item.
    if (_wayIsFor && Input::PointerWentUp() && !_wayIsFor->attachedTappyHand)
        _wayIsFor = nullptr;
    _isVisible = false;
    if (camera && _trackedPoint && !_wayIsFor)
    {
        const glm::vec3 point = camera->WorldToScreen(_trackedPoint->Position() + worldOffset);
        // A point behind the camera has no usable place on the screen, so position and scale then
        // stay as they were.
        _isVisible = point.z > 0;
        if (_isVisible)
        {
            const float above = std::max(0.f, camera->Object().Position().y - scaleStartDistance);
            // With a start distance of 10, a camera at height 30 gives 1 / (20 / 10 + 1), a third
            // of ScaleFactor. At 10 or below it is the full factor.
            const float scale = ScaleFactor / (above / scaleStartDistance + 1);
            Object().SetPosition({glm::vec2(point) + trackingOffset * Screen::Size() * scale, 0});
            Object().SetLocalScale(_originalScale * scale);
        }
    }
    _canvasGroup->alpha = _isVisible;
    _canvasGroup->interactable = _canvasGroup->blocksTouches = Tappable && _isVisible;
}
