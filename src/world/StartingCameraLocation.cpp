/*
 * Carries the player's zoom from one visit to the next: LoadState turns the saved zoom into
 * desiredDistance, OnFrame moves the camera there once after enabling, and later frames write the
 * measured distance back. A fresh state goes the other way and takes its zoom from
 * desiredDistance.
 */
#include "world/StartingCameraLocation.h"

#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "world/CameraManager.h"

REGISTER_TYPE(StartingCameraLocationState)
REGISTER_TYPE(StartingCameraLocation)

void StartingCameraLocation::LoadDefaultState()
{
    PersistedMaybeItemComponent::LoadDefaultState();
    InternalState->currentZoomLevel = desiredDistance;
}

void StartingCameraLocation::LoadState(const std::shared_ptr<StateRecord>& loadedState)
{
    PersistedMaybeItemComponent::LoadState(loadedState);
    constexpr float nearest = 2, farthest = 60; // of any view; a damaged number would have land without end drawn
    // A saved 0 becomes 2 and a saved 500 becomes 60.
    desiredDistance = std::clamp(InternalState->currentZoomLevel, nearest, farthest);
}

void StartingCameraLocation::OnFrame()
{
    if (_doMove && CameraManager::instance)
    {
        CameraManager::instance->MoveCameraToLocation(Object().Position(), 0, desiredDistance);
        _doMove = false;
        return; // the picture follows at the end of this frame
    }
    const Camera* camera = Camera::Main();
    if (!camera || !InternalState || !CameraManager::instance || !CameraManager::instance->IsPlayersOwnView())
        return;
    // Length along the view down to height 0: a camera 10 up whose forward y is -0.5 is 20 away.
    const float distance = camera->Object().Position().y / -camera->Object().Forward().y;
    // Differences up to 1 are ignored, so small movements don't raise a state change.
    if (std::abs(InternalState->currentZoomLevel - distance) <= 1)
        return;
    InternalState->currentZoomLevel = distance;
    NotifyStateChanged();
}
