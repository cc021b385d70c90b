#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "items/model/BaseItemTappableUI.h"

class BaseItemScript;

/// Drifts over the board for a while, and drops what it carries when it is tapped.
class FlyerScript : public Component, public BaseItemTappableUI
{
public:
    static constexpr const char* kLocalizationKey_Label_Text = "Not enough room to drop item.";

    static inline Event<const FlyerScript&> Emptied;

    float lifetime = 60;
    float flySpeedX = 0.2f, flySpeedZ = 0.2f;
    Ref<BaseItemScript> spawnedItem;
    int numToSpawn = 0;

    void DidTapItemUi() override;

    DESCRIBE(FlyerScript, (Component), (lifetime, flySpeedX, flySpeedZ, spawnedItem, numToSpawn))

protected:
    void OnFrame() override;

private:
    float lifetimeCounter = 0;
};

/// A flyer that offers a reward for a video, and is gone once one has begun.
class FlyerAdScript : public FlyerScript
{
public:
    void DidTapItemUi() override;

    DESCRIBE(FlyerAdScript, (FlyerScript), ())

private:
    void OnStart() override;
};
