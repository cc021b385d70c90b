/*
 * Declares a button that is instantiated first and given its pack by Populate, which also hooks up
 * the press. ButtonPressed reads the pack unchecked.
 */
#pragma once

#include "engine/scene/Component.h"

class Button;
class Image;
class Label;

namespace Purchasing
{
class ValuePackPresentation;
}

/// Counts an offer down on the HUD, and opens it.
class ValuePackHUDButton : public Component
{
public:
    Ref<Button> button;
    Ref<Image> iconImage;
    Ref<Label> timeText;

    void Populate(Purchasing::ValuePackPresentation& pack);
    void ButtonPressed();

    DESCRIBE(ValuePackHUDButton, (Component), (button, iconImage, timeText))

private:
    void OnFrame() override;

    // Null until Populate; OnFrame does nothing until then.
    Ref<Purchasing::ValuePackPresentation> _valuePack;
};
