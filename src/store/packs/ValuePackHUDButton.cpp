/*
 * Shows one pack on the HUD and rewrites its countdown each frame. The start of the offer is asked
 * from the manager each time, so the button keeps no copy of it.
 */
#include "store/packs/ValuePackHUDButton.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "store/StoreWindows.h"
#include "store/packs/ValuePackManager.h"
#include "store/packs/ValuePackWindow.h"

REGISTER_TYPE(ValuePackHUDButton)

void ValuePackHUDButton::Populate(Purchasing::ValuePackPresentation& pack)
{
    _valuePack = &pack;
    iconImage->sprite = pack.hudIcon;
    button->onClick.Raised.Add(this, &ValuePackHUDButton::ButtonPressed);
    // Sets the countdown at once instead of at the next frame.
    OnFrame();
}

void ValuePackHUDButton::OnFrame()
{
    // Frames may come before Populate has set the pack.
    if (_valuePack)
        timeText->SetText(ValuePackWindow::GetTimeRemainingString(
            *_valuePack, AppInterface::ValuePackManager->GetValuePackOfferStart(*_valuePack)));
}

void ValuePackHUDButton::ButtonPressed()
{
    ShowValuePackWindow(*_valuePack, AppInterface::ValuePackManager->GetValuePackOfferStart(*_valuePack));
}
