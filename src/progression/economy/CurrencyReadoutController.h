#pragma once

#include "engine/scene/Component.h"

class NumberReadoutScript;

/// Gold and gems as the player sees them arrive.
class CurrencyReadoutController : public Component
{
public:
    Ref<NumberReadoutScript> goldReadout, gemsReadout;

    DESCRIBE(CurrencyReadoutController, (Component), (goldReadout, gemsReadout))

private:
    void OnStart() override;
    void OnFrame() override;
};
