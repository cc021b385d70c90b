#pragma once

#include "engine/core/Event.h"
#include "items/model/BaseItemTappableUI.h"
#include "items/model/ItemComponent.h"

/// An item that a tap sends into the pantry.
class Storable : public ItemComponent, public BaseItemTappableUI
{
public:
    static inline Event<Storable&> Stored;

    bool enableScaling = true; // it pulses while it waits
    std::string collectMessage;

    void DidTapItemUi() override;
    /// Otherwise the hand comes to who leaves it there for a while.

    DESCRIBE(Storable, (ItemComponent), (enableScaling, collectMessage))

private:
    void OnStart() override;
    void OnFrame() override;
    void Invite();

    bool tapped = false;
    bool startedPulsing = false;
    float _timeUntilHint = 0;
    Ref<SceneObject> _spawnedHint;
};
