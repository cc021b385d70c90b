#pragma once

#include "items/model/PersistedMaybeItemComponent.h"

class StartingCameraLocationState : public StateRecord
{
public:
    float currentZoomLevel = 0; // how far along the view the player last had the camera from the ground

    DESCRIBE(StartingCameraLocationState, (StateRecord), (currentZoomLevel))
};

/// Where the player looks on entering the level, from as far away as when they left it. Every level has one: it also
/// unlocks the camera.
class StartingCameraLocation : public PersistedMaybeItemComponent<StartingCameraLocationState>
{
public:
    float desiredDistance = 10;

    using PersistedMaybeItemComponent::LoadState;
    void LoadState(const std::shared_ptr<StateRecord>& loadedState) override;
    void LoadDefaultState() override;

    DESCRIBE(StartingCameraLocation, (ItemComponent), (desiredDistance))

private:
    void OnEnabled() override { _doMove = true; }
    void OnFrame() override;

    bool _doMove = false;
};
