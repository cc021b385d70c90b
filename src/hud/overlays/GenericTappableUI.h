#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Hook.h"
#include "items/model/BaseItemTappableUI.h"

/// An object of the board whose tap does what its template says.
class GenericTappableUI : public Component, public BaseItemTappableUI
{
public:
    bool tappableInDesignMode = false;
    Hook onTap;

    bool TappableInDesignMode() const override { return tappableInDesignMode; }
    void DidTapItemUi() override { onTap.Raise(); }

    DESCRIBE(GenericTappableUI, (Component), (tappableInDesignMode, onTap))
};
