#pragma once

#include "hud/overlays/OffscreenIndicatorUI.h"
#include "ui/binding/PropertyRef.h"

/// What floats over a pet. While a gift waits it points there from the screen's border.
class PetFloaterUI : public OffscreenIndicatorUI
{
public:
    PropertyRef petProperty; // a PetInstance

    DESCRIBE(PetFloaterUI, (OffscreenIndicatorUI), (petProperty))

private:
    void OnLateFrame() override;
};
