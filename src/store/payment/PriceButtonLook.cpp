/*
 * Switches a pay button between its authored look and a disabled one. OnCreated must have stored
 * the authored look before ShowAffordable can bring it back.
 */
#include "store/payment/PriceButtonLook.h"

#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

REGISTER_TYPE(PriceButtonLook)

void PriceButtonLook::OnCreated()
{
    if (buttonImage)
        _originalButtonColor = buttonImage->color;
    // One style is remembered for both labels, taken from the button's text where there is one.
    if (const Label* text = buttonText ? buttonText : costText)
        _originalTextStyle = text->style;
}

void PriceButtonLook::ShowAffordable(bool canAfford)
{
    if (buttonImage)
        buttonImage->color = canAfford ? _originalButtonColor : disabledButtonColor;
    if (buttonText)
        buttonText->style = canAfford ? _originalTextStyle : disabledTextStyle;
    if (costText)
        costText->style = canAfford ? _originalTextStyle : disabledTextCostStyle;
}
